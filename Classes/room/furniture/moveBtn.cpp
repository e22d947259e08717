#include "Classes/room/furniture/moveBtn.h"

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/virtualHelloWorld.h"
#include "engine/scene/Director.h"

namespace {

constexpr int kPriority = -128;
constexpr float kBelowPiece = 135;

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

// Up by `raise` in the room, then down by `offset` on the screen.
Touch* moveBtn::shifted(const Touch* touch, float raise, float offset) const {
    return make<Touch>(touch->getFinger(), touch->getViewPoint() + Point(0, offset - raise * room_->getZoom()));
}

bool moveBtn::ccTouchBegan(Touch* touch) {
    if (!room_ || !contains(touch)) return false;
    target_ = room_->getLiftedItem();
    if (!target_) return false;

    auto* piece = dynamic_cast<FloorPiece*>(target_.get());
    if (piece) piece->ensureGrip(shifted(touch, kBelowPiece, moveBtnOffset));
    float raise = kBelowPiece;
    if (const Sprite* picture = dynamic_cast<groundItem*>(piece) ? piece->getPicture() : nullptr)
        raise -= picture->getContentSize().height * picture->getScale() * piece->getAnchor().y;
    target_->setIgnoreAlphaCheck(true);
    target_->ccTouchBegan(shifted(touch, raise, piece ? 16 : 32));
    return true;
}

void moveBtn::ccTouchMoved(Touch* touch) {
    if (target_) target_->ccTouchMoved(shifted(touch, kBelowPiece, moveBtnOffset));
}

void moveBtn::ccTouchEnded(Touch* touch) {
    TalkingDataManager::onHouseEvent("House_50");
    if (!target_) return;
    target_->setIgnoreAlphaCheck(false);
    target_->ccTouchEnded(shifted(touch, kBelowPiece, moveBtnOffset));
}
