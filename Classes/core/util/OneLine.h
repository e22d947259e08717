#pragma once

#include <string>
#include <string_view>

// What other players have written may hold any bytes, and be of any length.

constexpr int kLongestName = 12;      // characters that a row has room for
constexpr int kLongestRoomName = 20;  // characters that can be typed

// Its first characters, with spaces for line breaks and other control characters.
std::string oneLine(std::string_view text, int characters);
