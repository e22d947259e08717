#pragma once

#include <bit>
#include <string>
#include <string_view>
#include <vector>

// The pieces between the separators; a text without one is one piece, also "".
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::vector<int> splitToVec(std::string_view text, std::string_view separator);       // as atoi reads them
std::vector<int> numbersIn(std::string_view text, std::string_view separator = ",");  // the same, but none in ""

// Replaces every occurrence, in the text itself, and answers it.
std::string replace_all(std::string& text, std::string_view from, std::string_view to);

// The length in bytes of the UTF-8 character that begins at the position; 1 where none begins.
int IsTextUTF8(std::string_view text, std::size_t position);
// Breaks lines after n bytes, behind the character that reaches them.
std::string splitStringWithLineLength(std::string_view text, int n);
// Letters count 1, Chinese characters 2.
int GetUtf8StrLenDiffEnAndCn(std::string_view text);
std::string ConvertUft8ToUnicodeString(std::string_view text);  // "\u4f60\u597d"
constexpr bool IsBigEndian() { return std::endian::native == std::endian::big; }

std::string GetCharDescribeInteger(int number, std::string_view prefix = "");
std::string GetCharDoubleInteger(int a, int b);  // "a / b"
