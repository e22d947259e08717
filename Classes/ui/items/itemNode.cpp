#include "Classes/ui/items/itemNode.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Layout.h"

bool itemNode::init() {
    Node* root = readLayout("bubbleNode");
    if (!root) return false;
    addChild(root, 1, 4);
    icon_ = child<Sprite>(root, 2);
    haveFlag_ = child(root, 3);
    name_ = child<Label>(root, 4);
    numberNode_ = child(root, 5);
    number_ = child<Label>(root, {5, 1});
    rate_ = child<Sprite>(root, 6);
    CommonUtils::setNodeVisible(rate_, false);

    setTouchEnabled(true);
    setTouchPriority(-896);
    setSwallowsTouches(false);
    return true;
}

void itemNode::setItemId(int itemId) {
    itemId_ = itemId;
    showWithId();
    showNum();
    showHaveFlag();
}

void itemNode::showWithId() {
    CommonUtils::setItemIcon(icon_, itemId_, {100, 100});
    CommonUtils::setItemName(name_, itemId_);
}

void itemNode::showNum() {
    int owned = MyTools::GetInstance()->getItemNum(itemId_);
    CommonUtils::setNodeVisible(numberNode_, showsNumber_ && owned >= 1);
    CommonUtils::setLabelString(number_, owned);
    if (number_) number_->newEnableStroke(5);
}

void itemNode::showNum(bool shown) {
    showsNumber_ = shown;
    showNum();
}

void itemNode::showHaveFlag() {
    CommonUtils::setNodeVisible(haveFlag_, showsHaveFlag_ && MyTools::GetInstance()->haveItem(itemId_));
}

void itemNode::showHaveFlag(bool shown) {
    showsHaveFlag_ = shown;
    showHaveFlag();
}

void itemNode::showRate() {
    if (!rate_) return;
    int rare = CommonUtils::getItemStarRare(ItemXMLManager::getInstance()->getStar(itemId_));
    rate_->setVisible(rare != CLOTH_STAR_STATE_NONE);
    if (rare == CLOTH_STAR_STATE_VERY_RATE) rate_->setPicture("ui/chatfrdUI/frdUI_GiftCaoxiyou.png");
    if (rare == CLOTH_STAR_STATE_RATE) rate_->setPicture("ui/chatfrdUI/frdUI_Giftxiyou.png");
}

void itemNode::ccTouchEnded(Touch* touch) {
    auto isOnItem = [this](Point point) {
        return (icon_ && icon_->getWorldBoundingBox().contains(point)) ||
               (name_ && name_->getWorldBoundingBox().contains(point));
    };
    Point start = touch->getStartLocation(), end = touch->getLocation();
    if (isShown() && isOnItem(start) && isOnItem(end) && toNode(start).distance(toNode(end)) <= 40) tapped_(itemId_);
}
