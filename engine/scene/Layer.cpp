#include "engine/scene/Layer.h"

#include <algorithm>

#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/LayerWatch.h"

Method<const Layer*, bool> layerWatch;

Layer::Layer() {
    setContentSize(director().getWinSize());
    setAnchor(0.5f, 0.5f);
    setIgnoresAnchorForPosition(true);
}

Layer::~Layer() = default;

void Layer::setTouchEnabled(bool enabled) {
    if (touchEnabled_ == enabled) return;
    touchEnabled_ = enabled;
    if (!isRunning()) return;
    if (enabled)
        registerWithTouchDispatcher();
    else
        director().getTouchDispatcher().remove(this);
}

void Layer::setTouchMode(TouchMode mode) {
    if (touchMode_ == mode) return;
    touchMode_ = mode;
    if (touchEnabled_ && isRunning()) registerWithTouchDispatcher();
}

void Layer::setSwallowsTouches(bool swallows) {
    swallows_ = swallows;
    director().getTouchDispatcher().setSwallows(this, swallows);
}

void Layer::setModal(bool modal) {
    modal_ = modal;
    if (modal) setTouchEnabled(true);
}

bool Layer::isModal() const {
    if (!modal_ || !isRunning()) return false;
    for (const Node* node = this; node; node = node->getParent())
        if (!node->Node::isVisible()) return false;
    return true;
}

int Layer::getTouchOrder() const {
    const Node* lowest = this;
    while (modal_) {
        auto& children = lowest->getChildren();
        auto first = std::ranges::find_if(children, [](const auto& child) { return child->Node::isVisible(); });
        if (first == children.end() || (*first)->getZOrder() >= 0) break;
        lowest = *first;
    }
    return lowest->getDrawOrder();
}

void Layer::setTouchPriority(int priority) {
    touchPriority_ = priority;
    director().getTouchDispatcher().setPriority(this, priority);
}

void Layer::registerWithTouchDispatcher() {
    auto& touches = director().getTouchDispatcher();
    if (touchMode_ == TouchMode::OneByOne)
        touches.addTargeted(this, touchPriority_, swallows_);
    else
        touches.addStandard(this, touchPriority_);
}

void Layer::resetTouchProtity(int priority) {
    setTouchPriority(priority);
    resetChildTouchProtity(this, priority - 1, 0);
}

void Layer::resetChildTouchProtity(Node* node, int priority, int step) {
    if (!node) return;
    for (const auto& child : node->getChildren()) {
        if (auto* layer = dynamic_cast<Layer*>(child.get())) layer->setTouchPriority(priority);
        resetChildTouchProtity(child, priority - step - 1, step + 1);
    }
}

void Layer::resetScriptPtr() {
    keypadHandler_ = 0;
    accelerometerHandler_ = 0;
}

void Layer::onEnter() {
    // Registered before its children, so that among equals they are asked first.
    if (touchEnabled_) registerWithTouchDispatcher();
    Node::onEnter();
    if (isRunning()) layerWatch(this, true);
}

void Layer::onExit() {
    layerWatch(this, false);
    director().getTouchDispatcher().remove(this);
    Node::onExit();
}

ColorLayer::ColorLayer(Color4 color, Size size) : coversScreen_(size == Size()) {
    setColor(color.rgb());
    setOpacity(color.a);
    if (!coversScreen_) setContentSize(size);
}

void ColorLayer::draw(Renderer& renderer, const DrawState& state) {
    Rect area(Point(), getContentSize());
    if (coversScreen_) area = state.transform.inverse().apply(renderer.getArea());
    renderer.fill(area, state.transform, tintOver(state.tint));
}
