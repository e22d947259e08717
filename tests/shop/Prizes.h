#pragma once

#include "Classes/ui/items/commonSettleLayer.h"
#include "Classes/ui/items/newRewardLayer.h"
#include "engine/scene/Scene.h"

// The popup that shows what the player has just got.
inline Node* prizesShown() {
    Node* shown = sceneChild(commonSettleLayer::kTag);
    return shown ? shown : newRewardLayer::find();
}

inline void closePrizes() {
    while (Node* shown = prizesShown()) shown->removeFromParent();
}
