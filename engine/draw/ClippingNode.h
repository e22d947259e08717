#pragma once

#include "engine/scene/Node.h"

// Shows its children only where the stencil node draws (inverted: only where it doesn't). Up to eight nest.
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil = nullptr) { return make<ClippingNode>(stencil); }
    explicit ClippingNode(Node* stencil = nullptr) : stencil_(stencil) {}

    Node* getStencil() const { return stencil_; }
    void setStencil(Node* stencil);  // also while shown; none draws nothing, so that only an inverted node shows
    bool isInverted() const { return inverted_; }
    void setInverted(bool inverted) { inverted_ = inverted; }
    // The stencil counts where its opacity (0…1) is above this. 1, the default: on all that it covers, clear parts too.
    void setAlphaThreshold(float threshold) { alphaThreshold_ = threshold; }

    void visit(Renderer& renderer, const DrawState& parent) override;
    void onEnter() override;
    void onExit() override;
    void cleanup() override;

private:
    Ref<Node> stencil_;
    bool inverted_ = false;
    float alphaThreshold_ = 1;
};
