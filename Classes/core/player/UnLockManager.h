#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

// What to tell whoever finds something locked: until the server has told what they have passed, only that it's coming.
std::string whyLocked(const std::string& reason);

// What a story mission unlocks.
struct strUnLockInfo {
    std::string type;                  // "UnLock_Arena"
    std::vector<std::string> buttons;  // pictures of the buttons that stay locked until then
    int chapter = 0, checkpoint = 0;
    std::string description;
};

// Which features are open, from "table/unlock.xml". What the table doesn't name is.
class UnLockManager : public Object, public CSingleton<UnLockManager> {
public:
    UnLockManager() { readXML(); }
    void readXML();
    void cleanXML() { rules_.clear(); }

    const strUnLockInfo* getUnLockInfo(const std::string& type) const;
    bool isLockUnLocked(const std::string& type) const;
    int getGateId(const std::string& type) const;
    int getMissionId(const std::string& type) const;
    std::string getUnLockDec(const std::string& type) const;  // what to do to open it

    const strUnLockInfo* getUnLockInfoByButtonName(const std::string& picture) const;
    bool isButtonUnlocked(const std::string& picture) const;
    bool buttonUnLockConditionExit(const std::string& picture) const { return getUnLockInfoByButtonName(picture); }
    std::string getTypeNameByButtonName(const std::string& picture) const;

private:
    std::map<std::string, strUnLockInfo> rules_;
};
