#include "Classes/arena/SkillTable.h"

#include <algorithm>

#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/io/Xml.h"

namespace {

int kindOf(int type) {
    switch (type) {
        case 0:
        case 1: return 4;
        case 20: return 1;
        case 21: return 2;
        case 22:
        case 23: return 3;
        default: return type;
    }
}

SkillRow readSkill(XmlRow row) {
    SkillRow skill{.id = row.number("id"),
                   .kind = kindOf(row.number("type")),
                   .baseQuality = row.number("base_quality"),
                   .unlockLevel = row.number("unlocklevel"),
                   .name = row.text("name"),
                   .description = row.text("des"),
                   .remark = row.text("des1"),
                   .image = row.text("image"),
                   .effectName = row.text("eff_name"),
                   .qualities = {}};
    for (XmlRow quality : row)
        skill.qualities.push_back({quality.number("id"), quality.text("cost_LvUp"), quality.number("addType"),
                                   quality.text("add_LvUp"), quality.text("next_effect"),
                                   quality.text("quality_up_golds"), quality.text("quality_up_items")});
    return skill;
}

// Counted from 1; 0 or "" beyond the ends.
template <class T>
T piece(const std::vector<T>& pieces, int64_t number) {
    return number >= 1 && number <= std::ssize(pieces) ? pieces[static_cast<std::size_t>(number - 1)] : T();
}

std::pair<int, int> itemAndAmount(const std::string& written) {
    const auto numbers = splitToVec(written, "/");
    return numbers.size() >= 2 ? std::pair(numbers[0], numbers[1]) : std::pair(0, 0);
}

void applyQuality(skillDetail& skill, const SkillRow::Quality& quality) {
    const int64_t level = skill.nowSkillLevel;
    std::tie(skill.nextLevelUpItemID, skill.nextLevelUpMoney) =
        itemAndAmount(piece(split(quality.levelCosts, ";"), level));
    const auto effects = splitToVec(quality.effects, ",");
    skill.nowEffectType = quality.effectType;
    skill.nowEffect = piece(effects, level);
    skill.nextLevelEffect = piece(effects, level + 1);

    skill.nextQualityEffect = quality.nextEffect;
    skill.nextQualityUpMoney = piece(splitToVec(quality.upgradeGold, ";"), 1);
    for (const auto& written : split(quality.upgradeItems, ";")) {
        const auto [item, amount] = itemAndAmount(written);
        skill.nextQualityUpItemID.push_back(item);
        skill.nextQualityUpitemValue.push_back(amount);
    }
    const bool upgrades = !quality.upgradeItems.empty() || !quality.upgradeGold.empty();
    skill.btn_state = skill.nextLevelUpMoney != 0 ? skillDetail::kLevelCanRise
                      : upgrades                  ? skillDetail::kQualityCanRise
                                                  : skillDetail::kAtTheTop;
}

}  // namespace

std::vector<SkillRow> readSkillTable() {
    const XmlTable table("table/pvp_skills.xml");
    std::vector<SkillRow> skills;
    bool first = true;
    for (XmlRow row : table.root()) {
        if (std::exchange(first, false))
            logLine("槽解锁等级(%d,%d,%d,%d,%d)", row.number("slot1"), row.number("slot2"), row.number("slot3"),
                    row.number("slot4"), row.number("slot5"));
        else
            skills.push_back(readSkill(row));
    }
    return skills;
}

SkillRow findSkill(const std::vector<SkillRow>& table, int id) {
    auto found = std::ranges::find(table, id, &SkillRow::id);
    return found == table.end() ? SkillRow() : *found;
}

skillDetail* skillDetail::create(const SkillRow& row, const OwnedSkill* owned) {
    auto* skill = make<skillDetail>();
    skill->skillID = row.id;
    skill->skillType = row.kind;
    skill->skillName = row.name;
    skill->skillImageName = row.image;
    skill->discription1 = row.remark;
    skill->unLockLevel = row.unlockLevel;
    skill->nowSkillQuality = row.baseQuality;
    if (owned) {
        skill->skillSlot = owned->slot;
        skill->nowSkillQuality = owned->quality;
        skill->nowSkillLevel = owned->level;
        auto quality = std::ranges::find(row.qualities, owned->quality, &SkillRow::Quality::id);
        if (quality != row.qualities.end()) applyQuality(*skill, *quality);
    }
    skill->discription = row.description;
    replace_all(
        skill->discription, "%d",
        skill->nowEffectType == kPercent ? format("%d%%", skill->nowEffect / 100) : format("%d", skill->nowEffect));
    return skill;
}

int skillDetail::shownLevel() const {
    return saturatedSum((int64_t{nowSkillQuality} - 1) * kLevelsAQuality, nowSkillLevel);
}
