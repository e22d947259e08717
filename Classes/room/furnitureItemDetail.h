#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

// One owned or placed piece of furniture.
class furnitureItemDetail : public Object {
public:
    static furnitureItemDetail* create() { return make<furnitureItemDetail>(); }

    int uniqueID = 0;
    int roomID = 0;
    Point tiledPoint;
    Size tiledSize;
    int faceNumber = 0;
    int orientation = 0;
    int itemID = 0;
    std::string iconName;
    int itemType = 0;
    int itemSubType = 0;
    bool isItemVIP = false;
    bool isItemHot = false;
    int star = 0;
    int onTable = 0;  // may stand on a table, or is one
    float tableHeight = 0;
    int interactionType = 0;  // 1 sit, 2 sleep, 3 bath
    std::vector<Point> interactionPositions;
};
