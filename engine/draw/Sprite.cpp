#include "engine/draw/Sprite.h"

#include "engine/scene/Director.h"

Sprite::Sprite() { setAnchor(0.5f, 0.5f); }

Sprite* Sprite::create(const std::string& picture) { return create(findPicture(picture)); }
Sprite* Sprite::create(Texture* texture) { return create(Frame::create(texture)); }

Sprite* Sprite::create(Frame* frame) {
    if (!frame) return nullptr;
    Sprite* sprite = create();
    sprite->setFrame(frame);
    return sprite;
}

bool Sprite::setPicture(const std::string& name) {
    Frame* frame = findPicture(name);
    if (!frame) return false;
    setFrame(frame);
    setAnchor(0.5f, 0.5f);
    return true;
}

void Sprite::setTexture(Texture* texture) { setFrame(Frame::create(texture)); }
void Sprite::setTexture(Texture* texture, const Rect& rect) {
    setFrame(texture ? Frame::create(texture, rect) : nullptr);
}

void Sprite::setFrame(Frame* frame) {
    frame_ = frame;
    setContentSize(frame ? frame->size : Size());
}

void Sprite::draw(Renderer& renderer, const DrawState& state) {
    if (!frame_) return;
    const Size& size = frame_->size;
    if (state.toScreen && !director().checkVisibility(state.transform.apply(Rect(Point(), size)))) return;
    Transform flip{flippedX_ ? -1.f : 1.f,     0, 0, flippedY_ ? -1.f : 1.f, flippedX_ ? size.width : 0,
                   flippedY_ ? size.height : 0};
    renderer.picture(*frame_, flip * state.transform, tintOver(state.tint), blend_, getShader());
}

SpriteBatch* SpriteBatch::create(const std::string& picture, int /*capacity*/) {
    auto* batch = make<SpriteBatch>();
    if (Frame* frame = findPicture(picture)) batch->setTexture(frame->texture);
    return batch;
}
