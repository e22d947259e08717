#include "engine/draw/ClippingNode.h"

#include "engine/draw/Renderer.h"

void ClippingNode::setStencil(Node* stencil) {
    if (stencil == stencil_.get()) return;
    Ref<Node> before = stencil_;
    stencil_ = stencil;
    if (before && before->isRunning()) before->onExit();
    if (stencil && isRunning()) stencil->onEnter();
}

void ClippingNode::visit(Renderer& renderer, const DrawState& parent) {
    if (!isVisible()) return;
    if (!stencil_ || !stencil_->isVisible()) {
        if (inverted_) Node::visit(renderer, parent);
        return;
    }
    // Its own look counts, whatever fades above it.
    DrawState state{getNodeToParentTransform() * parent.transform, {}, parent.toScreen};
    renderer.beginMask(inverted_, alphaThreshold_);
    stencil_->visit(renderer, state);
    renderer.endMask();
    Node::visit(renderer, parent);
    renderer.popMask();
}

void ClippingNode::onEnter() {
    Node::onEnter();
    if (stencil_ && !stencil_->isRunning()) stencil_->onEnter();
}

void ClippingNode::onExit() {
    if (stencil_ && stencil_->isRunning()) stencil_->onExit();
    Node::onExit();
}

void ClippingNode::cleanup() {
    if (stencil_) stencil_->cleanup();
    Node::cleanup();
}
