#include "Classes/room/people/RewardBubbles.h"

#include <algorithm>

#include "Classes/core/util/Random.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/ui/Menu.h"

namespace RewardBubbles {

MenuItem* create(int itemId, int count, const Method<Node*>& tapped) {
    constexpr int kIconTag = 1, kCountTag = 2, kDigits = 1;
    Sprite* icon = CommonUtils::crateItemIcon(itemId);
    auto* bubble = icon ? MenuItemSprite::create("ui/homeUI/homeUI_bubble.png", "", "", tapped) : nullptr;
    if (!bubble) return nullptr;
    for (Node* picture : {bubble->getNormalImage(), bubble->getSelectedImage()})
        CommonUtils::setMinScale(picture, {95, 95});
    const Size size = CommonUtils::getNodeRealSize(bubble->getNormalImage());
    bubble->setContentSize(size);

    auto* content = Node::create();
    content->setContentSize({70, 70});
    content->setAnchor(0.5f, 0.5f);
    content->setPosition(size.middle() + Point(-1, 1));
    bubble->addChild(content, 2);  // over the glow
    CommonUtils::setMinScale(icon, {75, 75});
    icon->setPosition(content->getContentSize().middle());
    content->addChild(icon, 1, kIconTag);
    if (auto* times = Sprite::create("ui/commonUI/commonUI_multiplyGold.png")) {
        times->setScale(0.5f);
        times->setPosition(35, 17.5f);
        content->addChild(times, 2, kCountTag);
        CommonUtils::createLabelAtlas(kDigits, times, {times->getContentSize().width, 0}, count, Node::kNoTag, {0, 0},
                                      0.75f);
    }
    CommonUtils::createArmature("huoqufaguang", content->getPosition(), {0.5f, 0.5f}, bubble, 1, true);
    return bubble;
}

Action* bouncing(Point start, Point way) {
    auto at = [&](float x, float y) { return start + Point(way.x * x, way.y * y); };
    return act::sequence({
        act::bezierTo(0.6f, at(0, 0), at(0.2f, -0.5f), at(0.5f, 1)),
        act::bezierTo(0.25f, at(0.5f, 1), at(7 / 12.f, 1 / 3.f), at(10 / 12.f, 1)),
        act::bezierTo(0.15f, at(10 / 12.f, 1), at(11 / 12.f, 0.625f), at(1, 1)),
        act::bezierTo(0.15f, at(1, 1), at(1, 0.8f), at(1, 1)),
    });
}

Point Ground::pickLanding() {
    constexpr int kTries = 20;
    constexpr float kApart = 60;
    auto between = [](float low, float high) {
        return static_cast<float>(get_random_num(static_cast<int>(low), static_cast<int>(high)));
    };
    Point landing;
    for (int tries = 0; tries < kTries; ++tries) {
        landing = {between(area_.left(), area_.right()), between(area_.bottom(), area_.top())};
        if (std::ranges::all_of(taken_, [&](Point other) { return landing.distance(other) > kApart; })) break;
    }
    taken_.push_back(landing);
    return landing;
}

}  // namespace RewardBubbles
