#include "Classes/core/util/CCommonStringFunction.h"

#include <cstdlib>

#include "engine/base/Format.h"

int CCommonStringFunction::stringToInt(const std::string& text) { return std::atoi(text.c_str()); }

std::string CCommonStringFunction::secondToHMSString(int seconds, const std::string& separator) {
    return format("%02d%s%02d%s%02d", seconds / 3600, separator, seconds % 3600 / 60, separator, seconds % 60);
}

std::string CCommonStringFunction::getItemIcon(int itemId) {
    switch (itemKind(itemId)) {
        case ItemKind::Furniture: return format("furniture/%d.png", itemId);
        case ItemKind::Cloth: return format("clothes/smallicon/s-%d.png", itemId);
        default: return format("commonItem/%d.png", itemId);
    }
}

void CCommonStringFunction::slipt(std::vector<std::string>& pieces, std::string_view text, char separator) {
    for (std::size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    if (!text.empty()) pieces.emplace_back(text);
}
