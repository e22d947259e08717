#include "Classes/core/tables/itemScoreManager.h"

#include <algorithm>

#include "Classes/core/LogoutSteps.h"
#include "Classes/core/util/Lookup.h"
#include "engine/io/Xml.h"

static const AtLogout freeScores(LogoutStep::itemScoreManager, &itemScoreManager::destoryInstance);

void itemScoreManager::readXML() {
    XmlTable table("table/score.xml");
    for (XmlRow row : table.root()) minimums_[row.number("ID")] = row.number("Num");
}

int itemScoreManager::getScoreByID(int section) const { return valueOr(minimums_, section, 0); }

int itemScoreManager::getIDByScore(int num) const {
    auto grade = std::ranges::find(minimums_, num, [](const auto& entry) { return entry.second; });
    return grade == minimums_.end() ? 0 : grade->first;
}

int itemScoreManager::getScoreBySection(int score) const {
    for (int section = static_cast<int>(minimums_.size()); section >= 1; --section)
        if (score >= getScoreByID(section)) return section;
    return 0;
}
