#pragma once

#include "engine/draw/Sprite.h"

// A sprite shown in part, as a bar.
class ProgressTimer : public TintedNode {
public:
    static ProgressTimer* create(Sprite* sprite);  // null without a sprite

    float getPercentage() const { return percentage_; }
    void setPercentage(float percentage);  // cut to 0…100
    // Where the bar begins, and along which axes it grows: (0, 0) with (1, 0) fills from the left, (0, 1) upwards.
    void setMidpoint(Point midpoint) { midpoint_ = midpoint; }
    void setBarChangeRate(Point rate) { rate_ = rate; }
    Sprite* getSprite() const { return sprite_; }
    void setSprite(Sprite* sprite);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    Ref<Sprite> sprite_;
    float percentage_ = 0;
    Point midpoint_{0, 0}, rate_{1, 0};
};
