#pragma once

#include "engine/scene/Layer.h"

class DailyMissionLayer : public Layer {
public:
    static constexpr int kTag = 202;

    static DailyMissionLayer* create();
    void setSelectTab(int tab);  // 1 the player's own tasks, 2 those of couples
    void showCpLayer();

    bool tabLocked = false;  // while the couple tab waits for its data
};
