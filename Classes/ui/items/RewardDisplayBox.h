#pragma once

#include <vector>

#include "Classes/ui/Popup.h"

// What a gift holds, up to three things in a row, under the gift that was tapped.
class RewardDisplayBox : public ModalPopup {
public:
    // Only the height of the position counts.
    static RewardDisplayBox* createDisplayBox(const std::vector<int>& itemIds, const std::vector<int>& counts,
                                              Point position);
    RewardDisplayBox() : ModalPopup({.z = 0, .priority = -512}) {}

private:
    bool initCreateBox(const std::vector<int>& itemIds, const std::vector<int>& counts, Point position);
};
