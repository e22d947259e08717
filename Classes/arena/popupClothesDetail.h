#pragma once

#include "engine/scene/Layer.h"

// The card of one item.
class popupClothesDetail : public Layer {
public:
    static constexpr int kTag = 123;

    static popupClothesDetail* create();
    void setItemInfoWithId(int itemId, int count);
    void setLayerType(int type);  // 2: only to read
    void showGetWay(bool shown);
};
