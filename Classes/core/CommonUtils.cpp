#include "Classes/core/CommonUtils.h"

std::string CommonUtils::initWithFormatAndValist(std::string_view pattern,
                                                 std::initializer_list<FormatArgument> arguments) {
    if (pattern.empty()) writeLog("CommonUtils::initWithFormatAndValist: format is null");
    return formatWith(pattern, arguments);
}
