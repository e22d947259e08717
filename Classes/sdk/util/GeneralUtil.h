#pragma once

#include <map>
#include <string>

namespace velthars::util {

class GeneralUtil {
public:
    GeneralUtil() = delete;

    static std::string urlencode(const std::string& text);  // also "-", "." and "_"
    static std::string urldecode(const std::string& text);
    static std::string char2hex(char c);
    static char hex2char(char c);  // 0 for what is no digit
    // "a=1&b=2#c=3", without the address before it.
    static std::map<std::string, std::string> parse_query_string(std::string query);

    static std::string getPlatformShortName() { return "gp"; }
    static std::string getAppVersion();  // "unknown" without Java
    static std::string getOsVersion();   // likewise
};

}  // namespace velthars::util
