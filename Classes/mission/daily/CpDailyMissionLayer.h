#pragma once

#include "Classes/mission/daily/DailyMissionManager.h"
#include "Classes/ui/List.h"
#include "engine/scene/Layer.h"

// One couple task, with the progress of both partners.
class CpDailyMissionCell : public Node {
public:
    static CpDailyMissionCell* create() { return make<CpDailyMissionCell>(); }
    bool init() override;
    void initData(int row);  // of the current couple list

private:
    void onGetButton() const;
    void onJumpToGet() const;

    Ui row_;
    DAILY_MISSION task_;
};

// The second tab of the daily window: the couple's level with its prizes, and the couple tasks.
class CpDailyMissionLayer : public Layer {
public:
    static CpDailyMissionLayer* create() { return make<CpDailyMissionLayer>(); }
    bool init() override;
    void refreshLayer();

private:
    void initTableView(const Ui& listLayer);
    void refreshTaskList();
    void setProgress(int current, int span, Node* bar);
    static void onCpButton();

    Ui panel_;
    List<const DAILY_MISSION*> list_;
};
