#pragma once

#include "engine/scene/Layer.h"

// Friends to become a couple with.
class CPFriendsLayer : public Layer {
public:
    static constexpr int kTag = 486;

    static CPFriendsLayer* create();
};
