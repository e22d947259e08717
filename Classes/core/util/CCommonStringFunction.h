#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/core/tables/ItemKind.h"

// Small conversions between texts and numbers.
class CCommonStringFunction {
public:
    static std::string intToString(int value) { return std::to_string(value); }
    static int stringToInt(const std::string& text);  // 0 when it doesn't begin with a number
    static bool stringToBool(const std::string& text) { return stringToInt(text) == 1; }
    static std::string secondToHMSString(int seconds, const std::string& separator);  // "01:02:05"
    static std::string getItemIcon(int itemId);  // by kind only: see ItemXMLManager::getIcon()
    // Adds the pieces between the separators. One at the end makes no empty piece.
    static void slipt(std::vector<std::string>& pieces, std::string_view text, char separator);
    static std::string GB2312ToUTF8(const std::string& text) { return text; }  // all texts are UTF-8 by now
};
