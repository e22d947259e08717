#include "engine/draw/SpriteBatch.h"

#include "engine/draw/Renderer.h"

SpriteBatch* SpriteBatch::create(const std::string& picture, int /*capacity*/) {
    auto* batch = make<SpriteBatch>();
    if (Frame* frame = findPicture(picture)) batch->setTexture(frame->texture);
    return batch;
}

void SpriteBatch::visit(Renderer& renderer, const DrawState& parent) {
    DrawState state = parent;
    if (getShader()) state.shader = getShader();
    Node::visit(renderer, state);
}
