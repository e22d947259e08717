#pragma once

#include "engine/scene/Layer.h"

// A character's capsule machine.
class NPCBubbleLayer : public Layer {
public:
    static NPCBubbleLayer* createNPCBubbleLayer();  // on the running scene, unless it is there
};
