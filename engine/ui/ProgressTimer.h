#pragma once

#include "engine/draw/Sprite.h"

// A sprite shown in part: as a bar, or as a sector that turns clockwise from the top.
class ProgressTimer : public TintedNode {
public:
    enum class Type { Bar, Radial };

    static ProgressTimer* create(Sprite* sprite);  // null without a sprite; has its colour and opacity
    ProgressTimer() = default;

    Type getType() const { return type_; }
    void setType(Type type) { type_ = type; }
    float getPercentage() const { return percentage_; }
    void setPercentage(float percentage);  // cut to 0…100
    // Where the bar begins, and along which axes it grows: (0, 0) with (1, 0) fills from the left, (0, 1) upwards.
    void setMidpoint(Point midpoint) { midpoint_ = midpoint; }
    void setBarChangeRate(Point rate) { rate_ = rate; }
    void setSprite(Sprite* sprite);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    Rect getBar() const;
    void maskSector(Renderer& renderer, const Transform& transform) const;

    Ref<Sprite> sprite_;
    Type type_ = Type::Bar;
    float percentage_ = 0;
    Point midpoint_{0, 0}, rate_{1, 0};
};
