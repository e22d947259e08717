#pragma once

#include "engine/scene/Layer.h"

// Asks for the first name of a home.
class popupInputHomeName : public Layer {
public:
    static constexpr int kTag = 1002;

    void destoryLayer();
};
