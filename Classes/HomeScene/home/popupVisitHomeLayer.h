#pragma once

#include <vector>

#include "engine/scene/Layer.h"

// Homes to visit.
class popupVisitHomeLayer : public Layer {
public:
    static constexpr int kTag = 104;

    static popupVisitHomeLayer* create();
    static popupVisitHomeLayer* getPopupVisitHomeLayer();  // the open one, or null
    static void addPopupVisitHomeLayer();
    static void removePopupVisitHomeLayer();
    void refreshFriendHomeNum(const std::vector<int>& userIds, const std::vector<int>& numbers);
    void refreshFTableOneCell(int userId);
    void visitTargetRandomFriendRoom(int userId);
};
