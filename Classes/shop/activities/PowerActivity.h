#pragma once

#include "engine/scene/Layer.h"

// The stamina that is given out three times a day.
class PowerActivity : public Layer {
public:
    static constexpr int kTag = 1311;

    static PowerActivity* create(int touchPriority = -512);
    void setPowerInfo(int noon, int evening, int night);
};
