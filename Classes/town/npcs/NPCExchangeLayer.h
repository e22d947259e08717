#pragma once

#include "engine/scene/Layer.h"

class NPCExchangeLayer : public Layer {
public:
    static constexpr int kTag = 467;

    static void createNPCExchangeLayer(int npcId);
};
