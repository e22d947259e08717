/*
 * Converts and checks text for the kit: percent encoding, query strings, addresses, trimming,
 * replacing and Roman numerals. These work byte by byte on ASCII rules and don't depend on the
 * locale, apart from the stream that splits a query. The version questions go to Java instead and
 * answer "unknown" when it can't be reached.
 */
#include "Classes/sdk/util/GeneralUtil.h"

#include <algorithm>
#include <sstream>
#include <string_view>
#include <utility>

#include "Classes/sdk/util/DeviceUtil.h"
#include "Classes/sdk/util/JavaHelpers.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"

namespace velthars::util {
namespace {

constexpr std::string_view kSpace = " \t\n\v\f\r";
constexpr std::string_view kHexDigits = "0123456789abcdef";

// Changes only A to Z, one byte for one byte. The lowered copy thus keeps the length of the
// original, which replaceAllIgnoreCase() relies on.
char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

std::string lower(std::string text) {
    for (char& c : text) c = lower(c);
    return text;
}

bool isLetter(char c) { return lower(c) >= 'a' && lower(c) <= 'z'; }

bool isAlphanumericOr(std::string_view others, char c) {
    return isLetter(c) || (c >= '0' && c <= '9') || others.find(c) != others.npos;
}

// `searched` is `text` as the search sees it, of the same length.
std::string replaced(const std::string& text, const std::string& searched, const std::string& from,
                     const std::string& to) {
    // Empty text would be found at every position without moving `done` forward, and the loop
    // would not end.
    if (from.empty()) return text;
    std::string result;
    std::size_t done = 0;
    // Positions come from `searched`, the copied pieces from `text`. Replacing "x" by "--" in
    // "aXbx", searched as "axbx", gives "a--b--". Inserted text isn't searched again, so replacing
    // "a" by "aa" ends too.
    for (std::size_t found; (found = searched.find(from, done)) != searched.npos; done = found + from.size())
        result.append(text, done, found - done).append(to);
    return result.append(text, done);
}

std::string ask(const char* method) {
    auto java = javaInstance("/utils/GeneralUtil");
    return java ? java.call<std::string>(method) : "unknown";
}

}  // namespace

std::string GeneralUtil::char2hex(char c) {
    // A plain char may be signed, and a negative value would give a wrong index. Byte 0xC3 is 195,
    // so the digits are 12 and 3, "c3".
    auto byte = static_cast<unsigned char>(c);
    return {kHexDigits[byte / 16], kHexDigits[byte % 16]};
}

char GeneralUtil::hex2char(char c) {
    auto value = kHexDigits.find(lower(c));
    // Anything that isn't a hex digit counts as 0.
    return static_cast<char>(value == kHexDigits.npos ? 0 : value);
}

std::string GeneralUtil::urlencode(const std::string& text) {
    std::string encoded;
    // Works on bytes, so a UTF-8 letter becomes several escapes. A space becomes "%20", and since
    // '-', '.' and '_' aren't in the list, "a-b" becomes "a%2db".
    for (char c : text) encoded += isAlphanumericOr("'()*!~", c) ? std::string(1, c) : "%" + char2hex(c);
    return encoded;
}

std::string GeneralUtil::urldecode(const std::string& text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Both digits must be there, or the percent sign stays as it is: "50%" is unchanged, while
        // "%41" gives 16 * 4 + 1 = 65, an "A".
        if (text[i] == '%' && i + 2 < text.size()) {
            decoded += static_cast<char>(16 * hex2char(text[i + 1]) + hex2char(text[i + 2]));
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

// Separators become spaces so that the stream can split on them, and empty pieces vanish. Decoding
// comes after the split, which keeps an escaped "&" inside its value: "a=1&b=x%26y&flag" gives a
// as "1" and b as "x&y", and drops "flag" for lack of an equals sign. Only the first equals sign
// divides, and the last of repeated names wins.
std::map<std::string, std::string> GeneralUtil::parse_query_string(std::string query) {
    std::ranges::replace(query, '&', ' ');
    std::ranges::replace(query, '#', ' ');
    std::map<std::string, std::string> members;
    std::istringstream words(query);
    for (std::string word; words >> word;)
        if (auto equals = word.find('='); equals != word.npos)
            members[urldecode(word.substr(0, equals))] = urldecode(word.substr(equals + 1));
    return members;
}

// The whole text against ^(https?:\/\/)([\da-z\.-]+)\.([a-z\.]{2,6})([\/\w \.-]*)*\/? in any case, but in one pass: a
// matcher that backtracks takes for ever over the nested stars. The path's characters include those of the host and of
// its ending, so it is enough to find a dot in the host with two characters of an ending behind it.
bool GeneralUtil::isUrl(const std::string& text) {
    std::string url = lower(text);
    if (!url.starts_with("http://") && !url.starts_with("https://")) return false;
    std::string rest = url.substr(url.find("//") + 2);
    // A port, a query or a fragment fails here, since ':', '?' and '#' aren't among the
    // characters.
    if (!std::ranges::all_of(rest, [](char c) { return isAlphanumericOr("/_ .-", c); })) return false;
    auto isEnding = [](char c) { return isLetter(c) || c == '.'; };
    // The dot needs a character before it and two behind it: "a.co" passes at i = 1, while "a.c"
    // ends the loop too early. The first slash ends the host and the search.
    for (std::size_t i = 0; i + 2 < rest.size() && isAlphanumericOr(".-", rest[i]); ++i)
        if (i > 0 && rest[i] == '.' && isEnding(rest[i + 1]) && isEnding(rest[i + 2])) return true;
    return false;
}

std::string GeneralUtil::getPlatformName() {
#ifdef __ANDROID__
    return "Android";
#else
    return "not_support";
#endif
}

std::string GeneralUtil::getAppVersion() { return ask("getAppVersion"); }
std::string GeneralUtil::getAppBuildNumber() { return ask("getAppBuildNumber"); }
std::string GeneralUtil::getOsVersion() { return ask("getOsVersion"); }

std::string GeneralUtil::getDebugADID() {
    return DeviceUtil::getInstance()->getADID() + format("%ld", platform().seconds());
}

// For text of blanks alone the search gives npos, and erasing that many characters empties it.
void GeneralUtil::ltrim(std::string& s) { s.erase(0, s.find_first_not_of(kSpace)); }
// For text of blanks alone npos + 1 wraps to 0, so everything is erased.
void GeneralUtil::rtrim(std::string& s) { s.erase(s.find_last_not_of(kSpace) + 1); }

void GeneralUtil::trim(std::string& s) {
    ltrim(s);
    rtrim(s);
}

std::string GeneralUtil::ltrimmed(std::string s) {
    ltrim(s);
    return s;
}

std::string GeneralUtil::rtrimmed(std::string s) {
    rtrim(s);
    return s;
}

std::string GeneralUtil::trimmed(std::string s) { return ltrimmed(rtrimmed(std::move(s))); }

std::string& GeneralUtil::replaceAll(std::string& s, const std::string& from, const std::string& to) {
    return s = replaced(s, s, from, to);
}

std::string& GeneralUtil::replaceAllIgnoreCase(std::string& s, const std::string& from, const std::string& to) {
    // The pattern is lowered like the searched copy, but the rest is taken from `s` and keeps its
    // case: "Foo BAR" with "foo" replaced by "x" gives "x BAR".
    return s = replaced(s, lower(s), lower(from), to);
}

// Takes the largest value that still fits, so the table must stay in falling order with pairs like
// 900 among the rest. 1994 becomes M, CM, XC, IV. Zero gives empty text, and from 4000 on the M
// simply repeats.
std::string GeneralUtil::convertArabicNumToRomanNum(unsigned n) {
    constexpr std::pair<unsigned, const char*> kNumerals[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string roman;
    for (auto [value, numeral] : kNumerals)
        for (; n >= value; n -= value) roman += numeral;
    return roman;
}

}  // namespace velthars::util
