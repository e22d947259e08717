#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

// One owned piece of furniture: which, where, how it is turned, and what the item table says about it. Made by
// ItemXMLManager::createFurnitureItemObjectByFurnId().
class furnitureItemDetail : public Object {
public:
    static furnitureItemDetail* create() { return make<furnitureItemDetail>(); }
    static furnitureItemDetail* copy(const furnitureItemDetail* source);
    // Fills a record that others hold. The source's positions are added behind its own.
    static void onlyCopy(furnitureItemDetail* target, const furnitureItemDetail* source);

    int uniqueID = 0;
    int roomID = 0;  // 0 in storage, 1000 the couple's home
    Point tiledPoint;
    Point tiledSize;  // in tiles, as it is turned now
    int faceNumber = 0;
    int nowOrientation = 0;     // 0 to 3
    bool partnerOwned = false;  // in a couple's home
    int itemID = 0;
    std::string pictureFile;
    int type = 0;
    int subtype = 0;
    bool isVIP = false;
    bool isHot = false;
    int fstar = 0;
    int ontable = 0;
    float tablehigh = 0;
    int interactiontype = 0;  // 1 sit, 2 lie, 3 bathe, 4 water, 5 dust, 6 eat

    // Where avatars use it, offsets in points. An x of 100,000 and more: the avatar is mirrored, the offset is the
    // rest.
    std::vector<Point> interactionPositions;
};
