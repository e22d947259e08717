#pragma once

#include <vector>

#include "Classes/room/baseGroundItem.h"
#include "engine/base/Values.h"

// Furniture on the floor, with the places where avatars use it.
class groundItem : public baseGroundItem {
    PROPERTY(int, InteractionType)  // one of these, or nothing to do with avatars

public:
    enum { kSit = 1, kSleep = 2, kBathe = 3 };

    const std::vector<Point>& getInteractionPositions() const { return interactionPositions_; }  // two for each seat
    Array* getDecoItemArr() const { return decoItems_; }  // what stands on it, or null

protected:
    std::vector<Point> interactionPositions_;
    Ref<Array> decoItems_;
};
