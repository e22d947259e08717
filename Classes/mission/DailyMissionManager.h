#pragma once

#include <map>

class DailyMissionManager {
public:
    static DailyMissionManager* getInstance();
    static void destoryInstance();

    void refreshRedPoint();
    std::map<int, int>& getCurCpDailyMissions();  // the partner's values by common-data key

    bool m_autoOpenCpLayer = false;  // the couple tab opens when its data has come
};
