#pragma once

#include "engine/scene/Layer.h"

// The board that presents the treasure hunt.
class PublicSceneEventBoard : public Layer {
public:
    static constexpr int kTag = 505;

    static PublicSceneEventBoard* create();
};
