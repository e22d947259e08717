#pragma once

#include <string>

#include "engine/scene/Layer.h"

class Texture;

// A screen for developers to try things on. Nothing opens it.
class test : public Layer {
public:
    static test* create() { return make<test>(); }
    bool init() override;

    // The text with an outline, as one picture; null when it cannot be drawn.
    static Texture* createStrokeTexture(const std::string& text, float outlineWidth, Color3 outlineColor);
    void touchEventCallBack(Node* sender);
};
