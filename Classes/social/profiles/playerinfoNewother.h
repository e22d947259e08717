#pragma once

#include "engine/scene/Layer.h"

class _strPlayerInfo;

// Another player's card.
class playerinfoNewother : public Layer {
public:
    static constexpr int kTag = 305;

    static playerinfoNewother* create(int touchPriority, _strPlayerInfo* info);
    void refreshBlackShow();
};
