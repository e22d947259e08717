#pragma once

#include <string>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Node.h"

// A picture. Its content size is the picture's, its anchor the middle.
class Sprite : public TintedNode {
public:
    static Sprite* create() { return make<Sprite>(); }  // empty: no size, draws nothing
    static Sprite* create(const std::string& picture);  // null when the picture is missing
    static Sprite* create(Texture* texture);
    static Sprite* create(Frame* frame);
    static Sprite* createWithTextureFile(const std::string& name) { return create(name); }
    Sprite();

    // Shows another picture. Tree, tag, z, position and scale stay; the size follows, the anchor returns to the middle.
    // When the picture is missing the old one stays and the answer is false.
    bool setPicture(const std::string& name);
    void setTexture(Texture* texture);  // whole; the anchor stays
    void setTexture(Texture* texture, const Rect& rect);
    void setFrame(Frame* frame);
    Texture* getTexture() const { return frame_ ? frame_->texture.get() : nullptr; }
    Frame* getFrame() const { return frame_; }

    bool isFlippedX() const { return flippedX_; }
    void setFlippedX(bool flipped) { flippedX_ = flipped; }  // kept when the picture changes
    void setFlippedY(bool flipped) { flippedY_ = flipped; }
    void setBlend(Blend blend) { blend_ = blend; }

    // Whether its picture covers this window point: more opaque there than `least` (0…255). Costs a read-back from
    // the graphics card, so ask for a touch, not for every frame.
    bool isOpaqueAt(Point world, int least = 0) const;

    void draw(Renderer& renderer, const DrawState& state) override;
    // Only a part of what it shows, in place; in units from its bottom-left corner.
    void drawPart(const Rect& part, Renderer& renderer, const DrawState& state, Color4 color) const;

private:
    Ref<Frame> frame_;
    Blend blend_ = Blend::Normal;
    bool flippedX_ = false, flippedY_ = false;
};
