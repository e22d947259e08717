#pragma once

#include <vector>

#include "engine/scene/Layer.h"

// Shows what the player has just got.
class commonSettleLayer : public Layer {
public:
    static constexpr int kTag = 110;

    static void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
    static void addItem(int itemId, int count);
};
