#pragma once

#include "engine/scene/Layer.h"

// Edits the labels that describe the player.
class CPAddSign : public Layer {
public:
    static constexpr int kTag = 488;

    void saveAndExit();
};
