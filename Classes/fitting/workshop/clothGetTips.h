#pragma once

#include "engine/scene/Layer.h"

// The card that tells where a cloth can be had.
class clothGetTips : public Layer {
public:
    static clothGetTips* create();
    void setClothId(int itemId);
    void setItemId(int itemId);
    void showClothGetLayer();
};
