#pragma once

#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

class Action;
class MenuItem;
class Node;

// Rewards that pop out in bubbles and bounce to the ground, where they can be tapped.
namespace RewardBubbles {

// The item's icon and count in a glowing bubble. Null when one of the two pictures is missing.
MenuItem* create(int itemId, int count, const Method<Node*>& tapped);

Action* bouncing(Point start, Point way);

// Where they land, as offsets from where they start.
class Ground {
public:
    explicit Ground(Rect area) : area_(area) {}
    Point pickLanding();  // clear of the earlier ones, if a few tries find such a place

private:
    Rect area_;
    std::vector<Point> taken_;
};

}  // namespace RewardBubbles
