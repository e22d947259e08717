#pragma once

#include "engine/scene/Layer.h"

// The card of a home's housekeeper.
class houseKeeperDisplayLayer : public Layer {
public:
    static houseKeeperDisplayLayer* createHouseKeeperDisplayLayer(int userId);  // of the home's owner
};
