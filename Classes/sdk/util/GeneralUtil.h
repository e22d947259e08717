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
    static bool isUrl(const std::string& text);  // http or https, a host with a dot, a plain path; no port, no query

    static std::string getPlatformName();
    static std::string getPlatformShortName() { return "gp"; }
    // "unknown" without Java.
    static std::string getAppVersion();
    static std::string getAppBuildNumber();
    static std::string getOsVersion();
    static std::string getDebugADID();  // another one every second

    static void ltrim(std::string& s);
    static void rtrim(std::string& s);
    static void trim(std::string& s);
    static std::string ltrimmed(std::string s);
    static std::string rtrimmed(std::string s);
    static std::string trimmed(std::string s);
    static std::string& replaceAll(std::string& s, const std::string& from, const std::string& to);
    static std::string& replaceAllIgnoreCase(std::string& s, const std::string& from, const std::string& to);
    static std::string convertArabicNumToRomanNum(unsigned n);

    // Not on this platform.
    static void printSupportedFont() {}
    static bool addSkipBackupAttributeToItemAtURL(const std::string&) { return true; }
};

}  // namespace velthars::util
