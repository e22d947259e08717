#pragma once

#include "engine/scene/Layer.h"

class DailyMissionLayer : public Layer {
public:
    static constexpr int kTag = 202;

    void showCpLayer();

    bool tabLocked = false;  // while the couple tab waits for its data
};
