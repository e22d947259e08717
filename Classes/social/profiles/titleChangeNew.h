#pragma once

#include "engine/scene/Layer.h"

// Chooses a title.
class titleChangeNew : public Layer {
public:
    static constexpr int kTag = 304;
};
