#include "Classes/room/people/WalkMarker.h"

#include "Classes/room/people/virtualPlayer.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"

namespace WalkMarker {

constexpr int kOrder = 100;

void addArrow(Node* room, Point position) {
    constexpr const char* kArrow = "jiantou";  // an armature and its movement
    auto* arrow = Armature::create(kArrow);
    if (!arrow) return;
    arrow->setAnchor(0.5f, -0.5f);
    arrow->setPosition(position);
    room->addChild(arrow, kOrder, virtualPlayer::kWalkMarkerTag);
    arrow->setMovementCallback([](Armature* self, MovementEvent event) {
        if (event != MovementEvent::Start) self->removeFromParent();
    });
    arrow->play(kArrow);
}

void addOver(Node* room, const groundItem& item, Point position) {
    addSign(room, item.offersAction() ? "picture/story/jingya_pao.png" : "ui/homeUI/homeUI_noticeMission1.png",
            position);
}

void addSign(Node* parent, const std::string& picture, Point position, float anchorY) {
    auto* sign = Sprite::create(picture);
    if (!sign) return;
    sign->setAnchor(0.5f, anchorY);
    sign->setPosition(position);
    parent->addChild(sign, kOrder, virtualPlayer::kWalkMarkerTag);
    auto* bob = act::sequence({act::moveBy(0.2f, {0, -16}), act::moveBy(0.2f, {0, 16})});
    sign->runAction(act::sequence({act::repeat(bob, 2), act::removeSelf()}));
}

}  // namespace WalkMarker
