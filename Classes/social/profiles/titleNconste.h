#pragma once

#include "engine/scene/Layer.h"

// Chooses a title or a constellation.
class titleNconste : public Layer {
public:
    static constexpr int kTag = 304;
};
