#pragma once

#include <string_view>

// Texts are UTF-8. A byte that belongs to no character counts as one by itself and reads as U+FFFD.
namespace utf8 {

// Reads the character at `at` and moves on to the next.
char32_t read(std::string_view text, std::size_t& at);
int length(std::string_view text);                              // in characters
std::string_view first(std::string_view text, int characters);  // the whole text when it has no more
std::string_view last(std::string_view text, int characters);
std::string_view withoutLast(std::string_view text);

}  // namespace utf8
