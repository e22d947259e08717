#pragma once

#include "engine/scene/Layer.h"

// The controls over the arena's room.
class AreanUILayer : public Layer {
public:
    static AreanUILayer* createAreanUILayer();  // on the running scene, unless it is there
};
