#include "Classes/avatar/headIconLayer.h"

#include <cmath>

#include "engine/draw/ClippingNode.h"
#include "engine/draw/DrawNode.h"

constexpr int kMask = 111;  // tag; also of what is in it

ClippingNode* createHeadMask(float radius) {
    std::vector<Point> circle;
    for (int degree = 0; degree < 360; ++degree) {
        auto angle = static_cast<float>(degree * M_PI / 180);
        circle.emplace_back(radius + radius * std::cos(angle), radius + radius * std::sin(angle));
    }
    auto* hole = DrawNode::create();
    hole->drawPolygon(circle, {}, 2, {});
    return ClippingNode::create(hole);
}

headIconLayer* headIconLayer::create(float scale, float radius, int sex, const std::vector<int>& clothes,
                                     const std::vector<int>& flags) {
    std::vector<int> worn;
    for (std::size_t i = 0; i < clothes.size() && clothes.size() == flags.size(); ++i)
        if (flags[i] == 1) worn.push_back(clothes[i]);
    return create(scale, radius, sex, worn);
}

headIconLayer* headIconLayer::create(float scale, float radius, int sex, const std::vector<int>& clothes) {
    return make<headIconLayer>(scale, radius, sex, clothes);
}

headIconLayer* headIconLayer::createLua(float scale, float radius, int sex, const Array* clothes) {
    return create(scale, radius, sex, toNumbers(clothes));
}

headIconLayer::headIconLayer(float scale, float radius, int sex, std::vector<int> clothes)
    : heroShowLayer(sex, std::move(clothes)), m_iconScale(scale), m_radius(std::trunc(radius)) {}

bool headIconLayer::init(int) {
    if (!heroShowLayer::init(128000)) return false;
    setHeroShowLayerTouchFlag(false);
    if (!sn) return false;
    auto* mask = createHeadMask(m_radius);
    addChild(mask, 10, kMask);
    mask->addChild(sn, 1, kMask);
    sn->setScale(m_iconScale);
    setSpinePosition(m_sex > 0 ? Point(35, -340) : Point(40, -378));
    return true;
}

void headIconLayer::setSpinePosition(Point position) {
    if (sn) sn->setPosition(position);
}
