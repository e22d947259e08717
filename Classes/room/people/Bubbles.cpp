#include "Classes/room/people/Bubbles.h"

#include <algorithm>
#include <cmath>

#include "Classes/room/RoomLinks.h"
#include "Classes/room/RoomStage.h"
#include "Classes/ui/CommonUtils.h"
#include "Classes/ui/widgets/commonTopLayer.h"
#include "engine/anim/Armature.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

namespace {

constexpr int kFloaterOrder = 9999;

// A text of a few lines gets a narrower box than one of a single line, and a line to spare. A long one gets wider, as
// there is little room over somebody's head.
void wrapSpeech(Label* text) {
    constexpr float kWidth = 150, kWrappedWidth = 100, kWidthToHeight = 2;
    const Size oneLine = text->getContentSize();
    if (oneLine.width <= kWidth) return text->setDimensions({kWidth, oneLine.height});
    const float width = std::max(kWrappedWidth, std::sqrt(oneLine.width * oneLine.height * kWidthToHeight));
    text->setDimensions({width, 0});
    const float lines = std::ceil(text->getContentSize().height / oneLine.height);
    text->setDimensions({width, (lines + 1) * oneLine.height});
}

Action* fadingInAndOut() { return act::sequence({act::fadeIn(0.5f), act::delay(3), act::fadeOut(0.5f)}); }

}  // namespace

Sprite* Bubbles::create(const std::string& picture) {
    auto* bubble = Sprite::create();
    bubble->setPicture(picture);
    return bubble;
}

void Bubbles::addPulsingIcon(Node* bubble, const std::string& picture, int tag) {
    auto* icon = Sprite::create("picture/story/" + picture);
    if (!icon) return;
    icon->setPosition(bubble->getContentSize().middle());
    bubble->addChild(icon, 1, tag);
    icon->runAction(act::repeatForever(act::sequence({act::scaleTo(0.2f, 0.8f), act::scaleTo(0.2f, 1)})));
}

Node* Bubbles::createSpeech(const std::string& text) {
    auto* label = Label::create(text, "Arial", 20);
    wrapSpeech(label);
    label->setAlignment(Align::Center, VerticalAlign::Center);
    label->setColor({121, 71, 71});

    auto* bubble = NineSlice::create();
    bubble->setPicture("ui/homeUI/homeUI_dialogBG.png");
    bubble->setInsets({30, 30, 30, 30});
    bubble->setContentSize(label->getContentSize() + Size(40, 20));
    bubble->setAnchor(0.5f, 0);
    label->setPosition(bubble->getContentSize().middle());
    bubble->addChild(label);

    label->setOpacity(0);
    label->runAction(fadingInAndOut());
    bubble->setOpacity(0);
    bubble->runAction(act::sequence({fadingInAndOut(), act::removeSelf()}));
    return bubble;
}

void Bubbles::keepOnScreen(Node& bubble) {
    const Rect screen(director().getVisibleOrigin(), director().getVisibleSize());
    const Point corner = bubble.toWorld({}), opposite = bubble.toWorld(bubble.getContentSize().middle() * 2);
    const Point shift(std::max(screen.origin.x - corner.x, std::min(screen.right() - opposite.x, 0.f)),
                      std::min(screen.top() - opposite.y, 0.f));
    const Node* avatar = bubble.getParent();
    bubble.setPosition(bubble.getPosition() + avatar->toNode(shift) - avatar->toNode(Point()));
}

Node* Bubbles::addFloater(Node* avatar, Point position, Node* picture, float delay) {
    auto* floater = Node::create();
    floater->setPosition(position);
    floater->addChild(picture);
    if (auto* glow = CommonUtils::createArmature("huodejiangliguangxiao", {}, {0.5f, 0.5f}, floater, -3, true))
        glow->setScale(0.1f);
    avatar->addChild(floater, kFloaterOrder);
    floater->runAction(act::sequence({act::delay(delay), act::show(), act::moveBy(1, {0, 50}), act::removeSelf()}));
    return floater;
}

void Bubbles::addAmount(Node* floater, const std::string& text, Point position) {
    auto* label = Label::create(text, "Arial", 22);
    label->newEnableStroke(3);
    label->setPosition(position);
    floater->addChild(label);
}

void Bubbles::flyToTopBar(const Sprite* risen, Point end) {
    if (!risen || childrenOf<commonTopLayer>(sceneChild(room_stage::kDisplayTag)).empty()) return;
    auto* copy = Sprite::create(risen->getFrame());
    copy->setPosition(risen->toWorld({0, 50}));
    copy->setVisible(false);
    director().getRunningScene()->addChild(copy, 1000);
    end.y -= CommonUtils::getScreenOffsetY();
    copy->runAction(act::sequence({act::delay(1), act::show(), act::moveTo(0.5f, end), act::removeSelf()}));
}
