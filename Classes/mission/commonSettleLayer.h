#pragma once

#include <vector>

#include "engine/base/Method.h"
#include "engine/scene/Layer.h"

// Shows what the player has just got.
class commonSettleLayer : public Layer {
public:
    static constexpr int kTag = 110;

    static void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
    static void addItem(int itemId, int count);

    static commonSettleLayer* getCommonSettleLayer();  // the open one, or null
    static commonSettleLayer* create();
    void addSettleData(const std::vector<int>& itemIds, const std::vector<int>& counts);  // after what waits already
    void setDestoryLayerCb(const Method<Object*>& callback);  // when the last item was shown
};
