#include "Classes/mission/daily/DailyMissionManager.h"
#include "engine/script/Binder.h"

BIND(mission) {
    module.type<DailyMissionManager>("DailyMissionManager")
        .function<&DailyMissionManager::getInstance>("getInstance")
        .method<&DailyMissionManager::reloadCpDailyMissions>("reloadCpDailyMissions")
        .method<&DailyMissionManager::refreshRedPoint>("refreshRedPoint")
        .variable<&DailyMissionManager::m_NormalDailyMissionRedPoint>("m_NormalDailyMissionRedPoint")
        .variable<&DailyMissionManager::m_CpDailyMissionRedPoint>("m_CpDailyMissionRedPoint")
        .variable<&DailyMissionManager::m_autoOpenCpLayer>("m_autoOpenCpLayer");
}
