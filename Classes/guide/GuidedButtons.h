#pragma once

#include "engine/scene/Node.h"

// The node names by which the tour finds the buttons that it points at; their screens give them.
namespace guided {
constexpr const char* kBackpack = "guided backpack";
constexpr const char* kDecorate = "guided decorate";
constexpr const char* kMission = "guided mission";
constexpr const char* kLeaveStory = "guided back";
constexpr const char* kShop = "guided shop";
constexpr const char* kContinue = "guided continue";

inline void name(Node* button, const char* name) {
    if (button) button->setNodeName(name);
}
}  // namespace guided
