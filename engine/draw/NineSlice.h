#pragma once

#include <optional>
#include <string>

#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteBatch.h"

// A picture whose corners keep their size while its edges and middle stretch. Without insets it is cut in thirds.
class NineSlice : public TintedNode {
public:
    static NineSlice* create() { return make<NineSlice>(); }                   // empty, legal as a background
    static NineSlice* create(const std::string& picture);                      // null when missing
    static NineSlice* create(const std::string& picture, const Rect& middle);  // the part that stretches, from top left
    static NineSlice* create(Frame* frame);
    NineSlice();

    bool setPicture(const std::string& name);  // keeps the size; false and unchanged when missing
    void setFrame(Frame* frame);
    Frame* getFrame() const { return frame_; }
    Size getOriginalSize() const;

    struct Insets {
        float left = 0, right = 0, top = 0, bottom = 0;
    };
    void setInsets(Insets insets);
    // A single one: the others count as 0 until set.
    void setMiddle(const Rect& middle);  // as in create()

    void setPreferredSize(Size size) { setContentSize(size); }
    void setBlend(Blend blend) { blend_ = blend; }

    // The batch that draws the slices is the first child; shaders set on it apply.
    SpriteBatch* getBatch() const { return batch_; }

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    Ref<Frame> frame_;
    Ref<SpriteBatch> batch_;
    std::optional<Insets> insets_;
    Blend blend_ = Blend::Normal;
};
