#pragma once

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/town/npcs/NPCManager.h"

// Tells the analytics of a tap on the characters' screens.
inline void reportNpcTouch(const char* value) {
    TalkingDataManager::onCustomEvent("System_NPClove", "NPClove_TouchEvent", value);
}

inline void reportNpcTouch(const char* value, int npcId) {
    TalkingDataManager::onCustomEventWithMultParameter("System_NPClove", "NPClove_TouchEvent", value,
                                                       npcs().get_npc_name_by_id(npcId));
}
