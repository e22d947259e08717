#pragma once

#include <array>

#include "engine/base/Method.h"

class Node;
class Sprite;

// Two icons, empty at first, that take turns passing through a round window in a thought bubble. `change` gets each
// while it is out of sight.
std::array<Sprite*, 2> addPrizeReel(Node* bubble, const Method<Node*>& change);
