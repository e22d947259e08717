#pragma once

#include "engine/scene/Layer.h"

class ExchangeLayer : public Layer {
public:
    static constexpr int kTag = 1120;

    static ExchangeLayer* getExchangeLayer();  // the open one, or null
    static void createExchangeLayer(int shopId);
};
