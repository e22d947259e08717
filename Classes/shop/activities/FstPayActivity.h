#pragma once

#include "engine/scene/Layer.h"

// The gift for a first purchase.
class FstPayActivity : public Layer {
public:
    static FstPayActivity* create(int priority);
};
