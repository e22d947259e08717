#include "Classes/room/people/PrizeReel.h"

#include <cmath>
#include <numbers>

#include "engine/draw/ClippingNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"

static Node* createRoundWindow(float radius) {
    std::vector<Point> outline;
    for (int degrees = 0; degrees < 360; ++degrees) {
        const float angle = static_cast<float>(degrees) * std::numbers::pi_v<float> / 180;
        outline.push_back(Point(1 + std::cos(angle), 1 + std::sin(angle)) * radius);
    }
    auto* stencil = DrawNode::create();
    stencil->drawPolygon(outline, kWhite, 0, kWhite);
    return ClippingNode::create(stencil);
}

std::array<Sprite*, 2> addPrizeReel(Node* bubble, const Method<Node*>& change) {
    Node* window = createRoundWindow(40);
    window->setPosition(5, 22);
    bubble->addChild(window);

    const Point middle = bubble->getContentSize().middle() - Point(0, 11), aside(80, 0);
    auto in = [&] { return act::easeSineOut(act::moveTo(0.2f, middle)); };
    auto out = [&] { return act::easeSineIn(act::moveTo(0.2f, middle + aside)); };
    auto jumpBack = [&] { return act::place(middle - aside); };
    auto addIcon = [&](Point start, Action* round) {
        auto* icon = Sprite::create();
        icon->setPosition(start);
        window->addChild(icon);
        icon->runAction(act::repeatForever(round));
        return icon;
    };
    return {addIcon(middle, act::sequence({out(), jumpBack(), act::call(change), in()})),
            addIcon(middle - aside, act::sequence({act::call(change), in(), out(), jumpBack()}))};
}
