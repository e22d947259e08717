#pragma once

#include <vector>

#include "engine/scene/Layer.h"

// Chooses one of a map's copies.
class popupSelectFBLine : public Layer {
public:
    static constexpr int kTag = 504, kTagInHud = 503;

    void refreshTable(const std::vector<int>& copies, const std::vector<int>& players);
};
