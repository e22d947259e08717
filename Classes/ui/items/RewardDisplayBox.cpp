#include "Classes/ui/items/RewardDisplayBox.h"

#include <algorithm>

#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/base/Format.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"

RewardDisplayBox* RewardDisplayBox::createDisplayBox(const std::vector<int>& itemIds, const std::vector<int>& counts,
                                                     Point position) {
    auto* box = make<RewardDisplayBox>();
    return box->initCreateBox(itemIds, counts, position) ? box : nullptr;
}

bool RewardDisplayBox::initCreateBox(const std::vector<int>& itemIds, const std::vector<int>& counts, Point position) {
    constexpr int kSlots = 3, kFrame = 4;
    Node* root = readLayout("rewardBox");
    if (!root) return false;
    root->setPositionY(position.y);
    addChild(root, 1, 1);
    closeOnTapOutside(child(root, kFrame));

    auto* items = ItemXMLManager::getInstance();
    int shown = static_cast<int>(std::min(itemIds.size(), counts.size()));
    for (int i = 0; i < kSlots; ++i) {
        Node* slot = child(root, i);
        if (!slot) continue;
        slot->setVisible(i < shown);
        if (i >= shown) continue;
        if (auto* icon = child<Sprite>(slot, 1)) {
            icon->setPicture(items->getIcon(itemIds[i]));
            icon->setScale(0.7f);
        }
        if (auto* label = child<Label>(slot, 2)) {
            label->setString(format("%sX%d", items->getItemName(itemIds[i]), counts[i]));
            label->newEnableStroke(5);
        }
    }
    return true;
}
