#include "engine/ui/Control.h"

#include <algorithm>

#include "engine/ui/Press.h"

Control::Control() {
    setIgnoresAnchorForPosition(false);
    setContentSize({});
    setTouchEnabled(true);
}

void Control::bind(ControlEvent events, const Method<Node*, ControlEvent>& handler) {
    auto same = std::find_if(handlers_.begin(), handlers_.end(), [&](auto& b) { return b.handler == handler; });
    if (same != handlers_.end())
        same->events |= static_cast<int>(events);
    else if (handler)
        handlers_.push_back({static_cast<int>(events), handler});
}

void Control::unbind(ControlEvent events, const Method<Node*, ControlEvent>& handler) {
    for (Binding& binding : handlers_)
        if (binding.handler == handler) binding.events &= ~static_cast<int>(events);
    std::erase_if(handlers_, [](auto& binding) { return binding.events == 0; });
}

void Control::replace(ControlEvent event, const Method<Node*, ControlEvent>& handler) {
    for (Binding& binding : handlers_) binding.events &= ~static_cast<int>(event);
    std::erase_if(handlers_, [](auto& binding) { return binding.events == 0; });
    bind(event, handler);
}

void Control::send(ControlEvent event) {
    KeepAlive alive(this);
    auto handlers = handlers_;  // they may bind and unbind
    for (const Binding& binding : handlers)
        if (binding.events & static_cast<int>(event)) binding.handler(this, event);
}

void Control::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) pressed_ = false;
    stateChanged();
}

void Control::setSelected(bool selected) {
    selected_ = selected;
    stateChanged();
}

void Control::setHighlighted(bool highlighted) {
    highlighted_ = highlighted;
    stateChanged();
}

void Control::setPressed(bool pressed) {
    if (pressed_ == pressed) return;
    pressed_ = pressed;
    stateChanged();
}

ControlState Control::getState() const {
    if (!enabled_) return ControlState::Disabled;
    if (highlighted_ || pressed_) return ControlState::Highlighted;
    return selected_ ? ControlState::Selected : ControlState::Normal;
}

void Control::setTouchEnabled(bool enabled) {
    Layer::setTouchEnabled(enabled);
    if (!enabled) ccTouchCancelled(nullptr);  // nobody tells it any more when the finger leaves
}

bool Control::ccTouchBegan(Touch* touch) {
    if (!enabled_ || !touch || !contains(touch) || !press::isReachable(this, touch)) return false;
    if (finger_) return true;  // a second one does nothing, nor does it reach what lies below
    KeepAlive alive(this);
    finger_ = touch;
    press::shareWithList(this, touch);
    setPressed(true);
    send(ControlEvent::TouchDown);
    return true;
}

void Control::ccTouchMoved(Touch* touch) {
    if (!enabled_ || !touch || touch != finger_) return;
    KeepAlive alive(this);
    bool inside = contains(touch) && press::isReachable(this, touch);
    if (inside == pressed_) return;
    setPressed(inside);
    send(inside ? ControlEvent::DragEnter : ControlEvent::DragExit);
}

void Control::ccTouchEnded(Touch* touch) {
    if (!touch || touch != finger_) return;
    if (!enabled_ || !press::isReachable(this, touch)) {
        ccTouchCancelled(touch);
        return;
    }
    KeepAlive alive(this);
    finger_ = nullptr;
    setPressed(false);
    bool inside = contains(touch);
    if (inside) clicked();
    send(inside ? ControlEvent::UpInside : ControlEvent::UpOutside);
}

void Control::ccTouchCancelled(Touch* touch) {
    if (!finger_ || (touch && touch != finger_)) return;
    KeepAlive alive(this);
    finger_ = nullptr;
    setPressed(false);
    send(ControlEvent::Cancel);
}

void Control::onExit() {
    finger_ = nullptr;
    setPressed(false);
    Layer::onExit();
}
