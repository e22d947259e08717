#include "Classes/core/tables/LevelTable.h"

#include <algorithm>

#include "Classes/core/LogoutSteps.h"
#include "engine/io/Xml.h"

static const AtLogout freeLevels(LogoutStep::LevelTable, &LevelTable::destoryInstance);

LevelTable::LevelTable() {
    XmlTable table("table/levelExp.xml");
    for (XmlRow row : table.root())
        levels_.push_back(
            {row.number("id"), row.number("exp"), row.number("maxPower"), row.text("Function"), row.text("addPower")});
}

int LevelTable::levelOf(int totalExp) const {
    int64_t passed = 0;
    for (std::size_t i = 0; i < levels_.size(); ++i)
        if ((passed += levels_[i].exp) > totalExp) return static_cast<int>(i) + 1;
    return static_cast<int>(levels_.size());
}

int LevelTable::expInLevel(int totalExp) const {
    for (const Level& level : levels_) {
        if (level.exp > totalExp) break;
        totalExp -= level.exp;
    }
    return totalExp;
}

const LevelTable::Level* LevelTable::find(int level) const {
    auto found = std::ranges::find(levels_, level, &Level::id);
    return found == levels_.end() ? nullptr : &*found;
}
