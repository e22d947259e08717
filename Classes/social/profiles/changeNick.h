#pragma once

#include "engine/scene/Layer.h"

// Asks for a new nickname.
class changeNick : public Layer {
public:
    static constexpr int kTag = 303;
};
