#pragma once

#include "engine/scene/Layer.h"

// The housekeeper's room.
class houseKeeperScene : public Layer {
public:
    static constexpr int kTag = 201;

    void refreshTitleAndName();
};
