#include "Classes/ui/items/clothNode.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/scripts/NativeInputManager.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"

constexpr int kName = 1001, kIcon = 1002, kButton = 1003, kStars = 2000;

bool clothNode::init() {
    Node* root = readLayout("clothItemNode");
    if (!root) return false;
    addChild(root, 1, clothId_);
    face_ = child(root, 1000);
    button_ = child<Button>(face_, kButton);
    if (!ItemXMLManager::getInstance()->itemExist(clothId_)) setVisible(false);
    if (button_) {
        button_->setTouchEnabled(static_cast<bool>(clicked_));
        button_->setTouchPriority(touchPriority_);
        button_->setSwallowsTouches(false);  // a list scrolls from here as well
        button_->setZoomsWhenPressed(zooms_);
        button_->onClick(clicked_);
        if (clicked_) NativeInputManager::setTouchLayer(button_, "popWindow");
    }
    setClothId(clothId_);
    return true;
}

void clothNode::setClothId(int clothId) {
    auto* items = ItemXMLManager::getInstance();
    if (!items->itemExist(clothId)) return;
    clothId_ = clothId;
    if (button_) button_->setTag(clothId);
    CommonUtils::setItemIcon(child<Sprite>(face_, kIcon), clothId, {120, 120});
    CommonUtils::setItemName(child<Label>(face_, kName), clothId);
    if (auto* stars = child(face_, kStars)) {
        stars->removeAllChildren();
        CommonUtils::addStarImgWithNum(stars, items->getStar(clothId), 1);
    }
}

void clothNode::setHighLight(bool on) {
    if (button_) button_->setHighlighted(on);
}
