#include "Classes/core/tables/styleManager.h"

#include <algorithm>

#include "Classes/core/LogoutSteps.h"
#include "engine/io/Xml.h"

static const AtLogout freeStyles(LogoutStep::styleManager, &styleManager::destoryInstance);

void styleManager::readStyleXML() {
    XmlTable table("table/style.xml");
    for (XmlRow row : table.root()) names_[row.number("ID")] = row.text("Name");
}

const std::string& styleManager::getStyleName(int style) const {
    static const std::string unknown;
    auto name = names_.find(style);
    return name == names_.end() ? unknown : name->second;
}

int styleManager::getStyleID(std::string_view name) const {
    auto style = std::ranges::find(names_, name, [](const auto& entry) { return std::string_view(entry.second); });
    return style == names_.end() ? 0 : style->first;
}
