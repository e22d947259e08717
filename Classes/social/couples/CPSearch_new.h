#pragma once

#include "engine/scene/Layer.h"

// Searches for a partner.
class CPSearch_new : public Layer {
public:
    static constexpr int kTag = 489;
};
