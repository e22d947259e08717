#pragma once

#include "Classes/core/Property.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Touch.h"

// Whatever stands on a room's grid: furniture and avatars.
class virtualFurniture : public Sprite, public TouchDelegate {
    PROPERTY(int, UniqueID)
    PROPERTY(int, ItemId)
    PROPERTY(Point, TiledPoint)
};
