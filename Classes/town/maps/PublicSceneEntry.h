#pragma once

#include <vector>

#include "engine/scene/Layer.h"

// Chooses a map of the town.
class PublicSceneEntry : public Layer {
public:
    static constexpr int kTag = 502;

    static PublicSceneEntry* create();
    static void checkToCreate();
    void refreshUsersNum(const std::vector<int>& maps, const std::vector<int>& players);
};
