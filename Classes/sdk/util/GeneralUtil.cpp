#include "Classes/sdk/util/GeneralUtil.h"

#include <algorithm>
#include <cstring>
#include <sstream>
#include <string_view>

#include "Classes/sdk/util/JavaHelpers.h"

namespace velthars::util {
namespace {

constexpr std::string_view kHexDigits = "0123456789abcdef";

char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }

bool staysPlain(char c) {
    return (lower(c) >= 'a' && lower(c) <= 'z') || (c >= '0' && c <= '9') || (c && std::strchr("'()*!~", c));
}

std::string ask(const char* method) {
    auto java = javaInstance("/utils/GeneralUtil");
    return java ? java.call<std::string>(method) : "unknown";
}

}  // namespace

std::string GeneralUtil::char2hex(char c) {
    auto byte = static_cast<unsigned char>(c);
    return {kHexDigits[byte / 16], kHexDigits[byte % 16]};
}

char GeneralUtil::hex2char(char c) {
    auto value = kHexDigits.find(lower(c));
    return static_cast<char>(value == kHexDigits.npos ? 0 : value);
}

std::string GeneralUtil::urlencode(const std::string& text) {
    std::string encoded;
    for (char c : text) encoded += staysPlain(c) ? std::string(1, c) : "%" + char2hex(c);
    return encoded;
}

std::string GeneralUtil::urldecode(const std::string& text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            decoded += static_cast<char>(16 * hex2char(text[i + 1]) + hex2char(text[i + 2]));
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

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

std::string GeneralUtil::getAppVersion() { return ask("getAppVersion"); }
std::string GeneralUtil::getOsVersion() { return ask("getOsVersion"); }

}  // namespace velthars::util
