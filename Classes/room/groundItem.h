#pragma once

#include <vector>

#include "Classes/room/baseGroundItem.h"

class Array;

// Furniture on the floor, with the places where avatars use it.
class groundItem : public baseGroundItem {
public:
    const std::vector<Point>& getInteractionPositions() const { return interactionPositions_; }
    int getInteractionType() const { return interactionType_; }  // 1 sit, 2 sleep, 3 bath
    Array* getDecoItemArr() const;                               // what stands on it, or null

private:
    std::vector<Point> interactionPositions_;
    int interactionType_ = 0;
};
