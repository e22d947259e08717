#pragma once

#include <string>
#include <string_view>

// Java and a few file formats count in 16-bit units. Bytes that are no UTF-8, and halves of pairs, become U+FFFD.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);
