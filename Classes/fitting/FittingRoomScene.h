#pragma once

#include <vector>

#include "engine/scene/Layer.h"

class Scene;

class FittingRoomScene : public Layer {
public:
    static constexpr int kSceneTag = 5, kTag = 108;

    static Scene* scene(int mode);
    void changeClothesSuccess(const std::vector<int>& uniqueIds, const std::vector<int>& itemIds,
                              const std::vector<int>& types);
};
