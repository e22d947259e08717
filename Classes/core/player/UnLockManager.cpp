#include "Classes/core/player/UnLockManager.h"

#include <algorithm>

#include "Classes/core/Hooks.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Text.h"
#include "engine/io/Xml.h"

static const AtLogout freeLocks(LogoutStep::UnLockManager, &UnLockManager::destoryInstance);

std::string whyLocked(const std::string& reason) {
    return hooks().isProgressComing() ? "正在读取进度，请稍候" : reason;
}

void UnLockManager::readXML() {
    cleanXML();
    XmlTable table("table/unlock.xml");
    for (XmlRow row : table.root())
        rules_[row.text("Type")] = {row.text("Type"), split(row.text("Button"), ";"), row.number("Chapter"),
                                    row.number("CheckPoint"), row.text("Des")};
}

const strUnLockInfo* UnLockManager::getUnLockInfo(const std::string& type) const {
    auto rule = rules_.find(type);
    return type.empty() || rule == rules_.end() ? nullptr : &rule->second;
}

bool UnLockManager::isLockUnLocked(const std::string& type) const {
    auto* rule = getUnLockInfo(type);
    return !rule || hooks().isMissionPassed(rule->chapter, rule->checkpoint, 0);
}

int UnLockManager::getGateId(const std::string& type) const {
    auto* rule = getUnLockInfo(type);
    return rule ? rule->chapter : 0;
}

int UnLockManager::getMissionId(const std::string& type) const {
    auto* rule = getUnLockInfo(type);
    return rule ? rule->checkpoint : 0;
}

std::string UnLockManager::getUnLockDec(const std::string& type) const {
    auto* rule = getUnLockInfo(type);
    if (!rule) return "";
    std::string hint = whyLocked(text("MenuUnLock_UnLock_Gate", rule->chapter, rule->checkpoint));
    logLine("解锁条件：%s", hint);
    return hint;
}

const strUnLockInfo* UnLockManager::getUnLockInfoByButtonName(const std::string& picture) const {
    if (picture.empty()) return nullptr;
    for (const auto& [type, rule] : rules_)
        if (std::ranges::find(rule.buttons, picture) != rule.buttons.end()) return &rule;
    return nullptr;
}

bool UnLockManager::isButtonUnlocked(const std::string& picture) const {
    return isLockUnLocked(getTypeNameByButtonName(picture));
}

std::string UnLockManager::getTypeNameByButtonName(const std::string& picture) const {
    auto* rule = getUnLockInfoByButtonName(picture);
    return rule ? rule->type : "";
}
