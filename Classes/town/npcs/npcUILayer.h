#pragma once

#include "engine/scene/Layer.h"

// The controls over a character's room.
class npcUILayer : public Layer {
public:
    static npcUILayer* createnpcUILayer();  // on the running scene, unless it is there
};
