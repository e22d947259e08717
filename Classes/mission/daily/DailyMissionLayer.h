#pragma once

#include "Classes/ui/Popup.h"

enum DAILY_MISSION_TAB_TYPE { kOwnTasksTab = 1, kCoupleTasksTab = 2 };

// The window of the daily tasks. The couple's tab opens when the server has told how far the partner
// is; until then the own tasks stay.
class DailyMissionLayer : public Popup<DailyMissionLayer> {
public:
    static constexpr int kTag = 202;
    static constexpr Place kPlace{.tag = kTag, .z = 200};

    static void createDailyMissionLayer(int tab);

    bool init() override;
    void close() override;
    void onExit() override;
    void setSelectTab(int tab) { selectTab(tab); }
    void selectTab(int tab);
    void showCpLayer();
    void onListenerRedPoint();

private:
    void onSelPage(int tab);
    void markTab(int tab);

    Ui tabs_, content_;
    int tab_ = 0;
};
