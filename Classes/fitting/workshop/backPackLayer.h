#pragma once

#include "engine/scene/Layer.h"

// All that the player owns but furniture.
class backPackLayer : public Layer {
public:
    static constexpr int kTag = 250;

    static void createBackPackLayer();  // unless it is open
};
