#include "engine/ui/ProgressTimer.h"

#include <algorithm>
#include <cmath>

ProgressTimer* ProgressTimer::create(Sprite* sprite) {
    if (!sprite) return nullptr;
    auto* timer = make<ProgressTimer>();
    timer->setAnchor(0.5f, 0.5f);
    timer->setSprite(sprite);
    return timer;
}

void ProgressTimer::setSprite(Sprite* sprite) {
    if (!sprite) return;
    sprite_ = sprite;
    setContentSize(sprite->getContentSize());
    setColor(sprite->getColor());
    setOpacity(sprite->getOpacity());
}

void ProgressTimer::setPercentage(float percentage) { percentage_ = std::clamp(percentage, 0.f, 100.f); }

// What is shown grows from the midpoint both ways, and on one side only where the other has reached its edge.
Rect ProgressTimer::getBar() const {
    Size size = getContentSize();
    auto part = [&](float midpoint, float rate, float length) {
        float share = 1 - rate + rate * percentage_ / 100;
        float start = std::clamp(midpoint - share / 2, 0.f, std::max(0.f, 1 - share));
        return std::pair(start * length, share * length);
    };
    auto [x, width] = part(midpoint_.x, rate_.x, size.width);
    auto [y, height] = part(midpoint_.y, rate_.y, size.height);
    return {x, y, width, height};
}

void ProgressTimer::maskSector(Renderer& renderer, const Transform& transform) const {
    constexpr int kSteps = 48;
    Point middle = getContentSize().middle();
    float radius = middle.length() * 1.01f;
    Vertex vertices[kSteps + 2];
    uint16_t triangles[3 * kSteps];
    auto put = [&](int index, Point point) {
        Point p = transform.apply(point);
        vertices[index] = {p.x, p.y, 0, 0, {}};
    };
    put(0, middle);
    for (int i = 0; i <= kSteps; ++i) {
        float angle = static_cast<float>(2 * M_PI * i / kSteps) * percentage_ / 100;
        put(i + 1, middle + Point(std::sin(angle), std::cos(angle)) * radius);
        if (i == kSteps) break;
        for (int corner = 0; corner < 3; ++corner)
            triangles[3 * i + corner] = static_cast<uint16_t>(corner ? i + corner : 0);
    }
    renderer.triangles(nullptr, vertices, kSteps + 2, triangles, 3 * kSteps, Blend::Normal);
}

void ProgressTimer::draw(Renderer& renderer, const DrawState& state) {
    if (!sprite_ || percentage_ <= 0) return;
    if (type_ == Type::Bar) {
        sprite_->drawPart(getBar(), renderer, state, tintOver(state.tint));
        return;
    }
    renderer.beginMask(false, 1);
    maskSector(renderer, state.transform);
    renderer.endMask();
    sprite_->drawPart({Point(), getContentSize()}, renderer, state, tintOver(state.tint));
    renderer.popMask();
}
