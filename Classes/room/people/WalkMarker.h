#pragma once

#include <string>

#include "engine/base/Geometry.h"

class Node;
class groundItem;

// What shows where the player's walk leads. It has virtualPlayer::kWalkMarkerTag, and soon goes by itself.
namespace WalkMarker {

void addArrow(Node* room, Point position);
void addOver(Node* room, const groundItem& item, Point position);  // tells whether there is something to do
void addSign(Node* parent, const std::string& picture, Point position, float anchorY = -1);

}  // namespace WalkMarker
