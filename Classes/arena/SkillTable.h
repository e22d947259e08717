#pragma once

#include <string>
#include <vector>

#include "engine/base/Object.h"

struct OwnedSkill;

// A skill as "table/pvp_skills.xml" has it.
struct SkillRow {
    struct Quality {
        int id = 0;
        std::string levelCosts;  // "item/amount;…", from level 1 to 2 onwards
        int effectType = 0;
        std::string effects;  // "10,20,…", from level 1 onwards
        std::string nextEffect, upgradeGold, upgradeItems;
    };
    int id = 0;
    int kind = 0;  // 1 to 4: its badge, and its effect in a duel
    int baseQuality = 0, unlockLevel = 0;
    std::string name, description, remark, image, effectName;
    std::vector<Quality> qualities;
};

std::vector<SkillRow> readSkillTable();
SkillRow findSkill(const std::vector<SkillRow>& table, int id);  // all 0 and "" for an unknown one

// A skill as the player has it.
struct skillDetail : Object {
    enum State { kNotOwned, kLevelCanRise, kQualityCanRise, kAtTheTop };
    enum EffectType { kPlain = 1, kPercent = 2 };  // the second in hundredths
    static constexpr int kLevelsAQuality = 5;

    static skillDetail* create(const SkillRow& row, const OwnedSkill* owned);  // null: not owned
    bool isOwned() const { return btn_state != kNotOwned; }
    int shownLevel() const;  // counted through all qualities

    int btn_state = kNotOwned;
    int skillID = 0, skillType = 0, unLockLevel = 0;
    int skillSlot = 0;  // 1 to 5; 0: not equipped
    std::string skillName, skillImageName, discription, discription1;
    int nowSkillQuality = 0, nowSkillLevel = 1;
    int nowEffect = 0, nowEffectType = 0, nextLevelEffect = 0;
    int nextLevelUpItemID = 0, nextLevelUpMoney = 0;
    int nextQualityUpMoney = 0;
    std::vector<int> nextQualityUpItemID, nextQualityUpitemValue;
    std::string nextQualityEffect;
};
