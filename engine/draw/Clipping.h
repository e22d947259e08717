#pragma once

#include "engine/scene/Node.h"

// Shows its children only where the stencil node draws (inverted: only where it doesn't).
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil = nullptr) { return make<ClippingNode>(stencil); }
    explicit ClippingNode(Node* stencil = nullptr) : stencil_(stencil) {}

    Node* getStencil() const { return stencil_; }
    void setStencil(Node* stencil);
    bool isInverted() const { return inverted_; }
    void setInverted(bool inverted) { inverted_ = inverted; }
    // The stencil counts where its alpha is above this; 0: wherever anything is drawn but full transparency; 1: its whole box.
    void setAlphaThreshold(float threshold) { alphaThreshold_ = threshold; }

    void visit(Renderer& renderer, const DrawState& parent) override;
    void onEnter() override;
    void onExit() override;

private:
    Ref<Node> stencil_;
    bool inverted_ = false;
    float alphaThreshold_ = 1;
};
