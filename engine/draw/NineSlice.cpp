#include "engine/draw/NineSlice.h"

#include <algorithm>
#include <array>

NineSlice::NineSlice() : batch_(SpriteBatch::create("")) {
    setAnchor(0.5f, 0.5f);
    addChild(batch_);
}

NineSlice* NineSlice::create(const std::string& picture) { return create(findPicture(picture)); }

NineSlice* NineSlice::create(const std::string& picture, const Rect& middle) {
    NineSlice* slices = create(picture);
    if (slices) slices->setMiddle(middle);
    return slices;
}

NineSlice* NineSlice::create(Frame* frame) {
    if (!frame) return nullptr;
    NineSlice* slices = create();
    slices->setFrame(frame);
    return slices;
}

bool NineSlice::setPicture(const std::string& name) {
    Frame* frame = findPicture(name);
    if (frame) setFrame(frame);
    return frame;
}

void NineSlice::setFrame(Frame* frame) {
    frame_ = frame;
    batch_->setTexture(frame ? frame->texture.get() : nullptr);
    if (getContentSize() == Size()) setContentSize(getOriginalSize());
}

Size NineSlice::getOriginalSize() const { return frame_ ? frame_->size : Size(); }

void NineSlice::setInsets(Insets insets) { insets_ = insets; }

void NineSlice::setMiddle(const Rect& middle) {
    Size size = getOriginalSize();
    insets_ = {middle.left(), size.width - middle.right(), middle.bottom(), size.height - middle.top()};
    if (middle == Rect()) insets_.reset();
}

void NineSlice::draw(Renderer& renderer, const DrawState& state) {
    if (!frame_) return;
    Size from = getOriginalSize(), to = getContentSize();
    Insets in = insets_.value_or(Insets{from.width / 3, from.width / 3, from.height / 3, from.height / 3});

    // The four cuts along an axis, in the picture and on the stage. Where there is no room for whole corners they
    // shrink.
    auto cut = [](float first, float last, float from, float to) {
        first = std::clamp(first, 0.f, from);
        last = std::clamp(last, 0.f, from - first);
        float shrink = first + last > to ? to / (first + last) : 1;
        return std::pair(std::array{0.f, first, from - last, from},
                         std::array{0.f, first * shrink, to - last * shrink, to});
    };
    auto [sourceX, x] = cut(in.left, in.right, from.width, to.width);
    auto [sourceY, y] = cut(in.bottom, in.top, from.height, to.height);

    Color4 color = tintOver(state.tint);
    Shader* shader = batch_->getShader() ? batch_->getShader() : getShader();
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            auto cell = [&](const std::array<float, 4>& xs, const std::array<float, 4>& ys) {
                return Rect(xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]);
            };
            renderer.picturePart(*frame_, cell(sourceX, sourceY), cell(x, y), state.transform, color, blend_, shader);
        }
}
