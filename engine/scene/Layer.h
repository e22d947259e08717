#pragma once

#include "engine/scene/Node.h"
#include "engine/scene/Touch.h"

// A screen-sized node that can take touches. Scales and turns about its middle, placed by its bottom-left corner.
class Layer : public Node, public TouchDelegate {
public:
    enum class TouchMode { AllAtOnce, OneByOne };

    static Layer* create() { return make<Layer>(); }
    Layer();
    ~Layer() override;

    // An enabled layer on stage registers itself through registerWithTouchDispatcher.
    bool isTouchEnabled() const { return touchEnabled_; }
    virtual void setTouchEnabled(bool enabled);
    void setTouchMode(TouchMode mode);
    void setSwallowsTouches(bool swallows);  // one by one only; on by default
    bool swallowsTouches() const { return swallows_; }
    // While it is shown it claims every touch that its own children leave, those at z < 0 included.
    void setModal(bool modal);
    bool isModal() const override;
    bool ccTouchBegan(Touch* /*touch*/) override { return isModal(); }
    int getTouchPriority() const { return touchPriority_; }
    virtual void setTouchPriority(int priority);
    // An override may register in another way, or not at all.
    virtual void registerWithTouchDispatcher();

    int getTouchOrder() const override;
    // Own priority p; children that are layers get p − 1, those below p − 2, then p − 4, p − 7 …
    void resetTouchProtity(int priority);
    void resetChildTouchProtity(Node* node, int priority, int step);
    // Forgets the script's keypad and accelerometer handlers.
    void resetScriptPtr();

    void onEnter() override;
    void onExit() override;

private:
    bool touchEnabled_ = false;
    bool swallows_ = true;
    bool modal_ = false;
    TouchMode touchMode_ = TouchMode::OneByOne;
    int touchPriority_ = 0;
    int keypadHandler_ = 0;
    int accelerometerHandler_ = 0;
};

// A layer of one colour; without a size it covers the whole visible screen.
class ColorLayer : public Layer, public Tinted {
public:
    static ColorLayer* create(Color4 color) { return make<ColorLayer>(color, Size()); }
    static ColorLayer* create(Color4 color, Size size) { return make<ColorLayer>(color, size); }
    ColorLayer(Color4 color, Size size);

    void draw(Renderer& renderer, const DrawState& state) override;

private:
    bool coversScreen_;
};
