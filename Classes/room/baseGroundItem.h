#pragma once

#include "Classes/room/virtualFurniture.h"

// What stands on the floor.
class baseGroundItem : public virtualFurniture {
    PROPERTY(bool, IsPlayer)

public:
    virtual Point getPositionWithTiledPoint(Point tile);  // the middle of that tile on the screen
};
