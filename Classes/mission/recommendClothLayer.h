#pragma once

#include "engine/scene/Layer.h"

// The clothes recommended for a mission.
class recommendClothLayer : public Layer {
public:
    static constexpr int kTag = 120;

    static recommendClothLayer* getRecommendClothLayer();  // the open one, or null
    void refreshTableView();
    void netCallBackCreateView();
};
