#pragma once

#include <string>
#include <vector>

#include "Classes/core/Whereabouts.h"
#include "engine/base/Geometry.h"

class Node;

// What the roots of all room scenes share, the story's included.
namespace room_stage {

constexpr int kRootTag = 101, kRoomTag = 102, kDisplayTag = kRoomDisplayTag, kControllerTag = 0;
constexpr int kLoadingBackgroundTag = 9998, kShieldTag = 1'234'567;

Rect bounds();                // of the room being shown, in the root
Point roomPosition();         // of the room in the root; the root begins at the opposite one
Point focusOn(Point inRoom);  // the point of the root that the camera centres, to look at one in the room

std::vector<std::string> furniturePictures();  // of the room being shown, for the loading screen
void addLoadingBackground(Node* root);
Node* addTouchShield(Node* parent);

}  // namespace room_stage
