#pragma once

#include "engine/scene/Layer.h"

class VIPLayer : public Layer {
public:
    static constexpr int kTag = 410;

    void vipLevelUpCallBack();
    void getRewardCallBack();
};
