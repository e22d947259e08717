#pragma once

#include <vector>

#include "Classes/mission/daily/DailyMissionManager.h"
#include "Classes/ui/List.h"
#include "engine/scene/Layer.h"

// The first tab of the daily window: the player's own tasks, and the day's activity with its four chests.
class popupDailyMission : public Layer {
public:
    static popupDailyMission* create() { return make<popupDailyMission>(); }
    static void refreshRedPoint();  // asks the server how far the tasks are
    // First what can be claimed, then what is under way, then what was taken.
    static void reOrderMissionList(std::vector<DAILY_MISSION>& tasks);

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void netCallbackData();  // reads tasks and progress anew
    void btnBack();

private:
    void createView(const std::vector<DAILY_MISSION>& tasks);
    void fillRow(Ui node, const DAILY_MISSION& task);

    Ui chests_;
    List<DAILY_MISSION> list_;
};
