#pragma once

#include "engine/scene/Layer.h"

// Finds a partner.
class CPFind : public Layer {
public:
    static constexpr int kTag = 487;

    static CPFind* create();
    void refreshHopeCD();
    void refreshLayer();
};
