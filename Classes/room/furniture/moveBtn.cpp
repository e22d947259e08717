#include "Classes/room/furniture/moveBtn.h"

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/room/furniture/virtualFurniture.h"
#include "Classes/room/virtualHelloWorld.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kPriority = -128;

}  // namespace

moveBtn* moveBtn::create(const std::string& picture) {
    auto* handle = make<moveBtn>();
    return handle->setPicture(picture) ? handle : nullptr;
}

void moveBtn::onEnter() {
    Sprite::onEnter();
    director().getTouchDispatcher().addTargeted(this, kPriority, true);
    room_ = getParent() ? dynamic_cast<virtualHelloWorld*>(getParent()->getParent()) : nullptr;
}

void moveBtn::onExit() {
    director().getTouchDispatcher().remove(this);
    Sprite::onExit();
}

bool moveBtn::ccTouchBegan(Touch* touch) {
    if (!room_ || !contains(touch)) return false;
    target_ = room_->getLiftedItem();
    if (!target_) return false;

    target_->setIgnoreAlphaCheck(true);  // it is lifted already, and only announces the touch
    target_->ccTouchBegan(touch);
    target_->hold(touch);
    return true;
}

void moveBtn::ccTouchMoved(Touch* touch) {
    if (target_) target_->ccTouchMoved(touch);
}

void moveBtn::ccTouchEnded(Touch* touch) {
    TalkingDataManager::onHouseEvent("House_50");
    if (!target_) return;
    target_->setIgnoreAlphaCheck(false);
    target_->ccTouchEnded(touch);
}
