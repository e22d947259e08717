#include "Classes/mission/daily/popupDailyMission.h"

#include "Classes/core/player/commonDataManager.h"
#include "Classes/mission/daily/DailyMissionManager.h"
#include "Classes/net/GameNetDelegate.h"

void popupDailyMission::refreshRedPoint() {
    std::vector<int> keys;
    for (const auto& mission : DailyMissionManager::readNormalMissions())
        keys.insert(keys.end(), {mission.id, mission.eventId});
    GameNetDelegate::sharedDelegate()->CS_OnLine_Get_Comment_Data(COMMON_DATA_DAILY_MISSION, keys);
}
