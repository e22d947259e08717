#pragma once

#include <vector>

#include "Classes/core/CSingleton.h"

// A place where an item can be had.
struct JumpInfo {
    int itemId = 0;
    int type = 0;                            // see JumpManager::jump()
    int param1 = 0, param2 = 0, param3 = 0;  // of a mission: gate, number, type + 1
};

// Leads the player to where an item comes from, and remembers the way for a return.
class JumpManager : public CSingleton<JumpManager> {
public:
    // Opens the place, or tells why not; only a place that opened is remembered.
    void addJumpInfo(const JumpInfo& info);
    void addJumpInfo(int itemId, int type) { addJumpInfo({itemId, type}); }
    void addJumpInfo(int itemId, int gate, int mission, int typePlusOne) {
        addJumpInfo({itemId, 0, gate, mission, typePlusOne});
    }
    bool jump(const JumpInfo& info);
    static bool open(const JumpInfo& info);  // the same, locked or not; never a mission
    void jumpFront();                        // back to the last place, which is then forgotten
    void popBack();
    void clean() { way_.clear(); }
    JumpInfo getJumpInfo() const { return way_.empty() ? JumpInfo() : way_.back(); }

    int getTypeInIndex(const JumpInfo& info) const;  // the kind of screen that it opens, −1 for none of its own
    bool needCloseUILayer() const;                   // the last place opens another kind of screen than the one before

private:
    std::vector<JumpInfo> way_;
};
