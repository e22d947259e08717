#pragma once

#include "engine/scene/Layer.h"

// Where treasures from the town are exchanged.
class ShopWaBao : public Layer {
public:
    static ShopWaBao* create(int kind);
    void setScrollViewByItemId(int itemId);
};
