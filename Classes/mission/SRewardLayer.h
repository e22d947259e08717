#pragma once

#include "engine/scene/Layer.h"

// The rewards for a chapter's stars and passed missions.
class SRewardLayer : public Layer {
public:
    static constexpr int kTag = 111;

    static void reloadTableView();  // of the open one, if any
};
