#include "Classes/ui/items/newRewardNode.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"

bool newRewardNode::init() {
    Node* root = readLayout("multiNoticeUI");
    if (!root) return false;
    addChild(root, 0, 1);

    if (auto* button = child<Button>(root, {1, 4})) {
        button->setTouchPriority(-769);
        button->setSwallowsTouches(false);  // the list scrolls from here as well
        button->onClick(method(this, &newRewardNode::BtnInfo));
    }
    auto* items = ItemXMLManager::getInstance();
    int stars = items->getStar(itemId_);
    if (auto* frame = child<NineSlice>(root, {1, 2}))
        frame->setPicture(format("ui/commonUI/commonUI_newEggFrame%d.png", stars < 3 ? 1 : stars < 5 ? 2 : 3));
    // All that the player has of it came just now.
    CommonUtils::setNodeVisible(child(root, 3), MyTools::GetInstance()->getItemNum(itemId_) == count_);

    Node* item = child(root, {1, 5});
    if (!item) return true;
    CommonUtils::setItemIcon(child<Sprite>(item, 1), itemId_, {120, 120});
    const std::string& name = items->getItemName(itemId_);
    CommonUtils::setLabelString(child<Label>(item, 2), count_ >= 2 ? format("%s(x%d)", name, count_) : name);
    CommonUtils::addStarImgWithNum(child(item, 3), stars, 1);
    Node *first = child(item, 4), *second = child(item, 5);
    CommonUtils::setNodeVisible(first, false);
    CommonUtils::setNodeVisible(second, false);
    if (first && second && ItemXMLManager::isClothes(itemId_))
        CommonUtils::addLabelScore(item, itemId_, {first->getPosition(), second->getPosition()}, 1, true);
    return true;
}

void newRewardNode::BtnInfo(Node*) { hooks().showItemSources(itemId_); }
