#pragma once

#include <vector>

#include "engine/scene/Layer.h"

// The capsule machines' screen.
class ButtleGum : public Layer {
public:
    static constexpr int kTag = 275;

    static void openOnce();
    void setLayerType(int type, int cost);
    void refreshHaveShow();
    void showAction(const std::vector<int>& itemIds, const std::vector<int>& counts);
};
