#pragma once

#include <string>
#include <string_view>

// What other players have written may hold any bytes, and be of any length.

// Characters that players can choose or type. Labels shrink to their place.
constexpr int kLongestName = 20, kLongestRoomName = 20, kLongestMailTitle = 30;

// Its first characters, with spaces for line breaks and other control characters.
std::string oneLine(std::string_view text, int characters);
