#pragma once

#include <vector>

#include "engine/scene/Layer.h"

enum class ControlEvent : uint16_t {
    TouchDown = 1,
    DragEnter = 8,
    DragExit = 16,
    UpInside = 32,
    UpOutside = 64,
    Cancel = 128,
};
constexpr ControlEvent operator|(ControlEvent a, ControlEvent b) {
    return static_cast<ControlEvent>(static_cast<int>(a) | static_cast<int>(b));
}

enum class ControlState : uint8_t { Normal, Highlighted, Disabled, Selected };

// Something that stands alone, takes touches and reports events. In a list, a drag that begins on it scrolls the list
// and is no tap.
class Control : public Layer, public Tinted {
public:
    Control();

    // Binding the same handler again doesn't make it run twice. The handler gets the control and the event.
    void bind(ControlEvent events, const Method<Node*, ControlEvent>& handler);
    void unbind(ControlEvent events, const Method<Node*, ControlEvent>& handler);
    // These take the place of whatever heard of that event.
    void onClick(const Method<Node*, ControlEvent>& handler) { replace(ControlEvent::UpInside, handler); }
    void onPress(const Method<Node*, ControlEvent>& handler) { replace(ControlEvent::TouchDown, handler); }
    void send(ControlEvent event);

    // What is set here stays when a press is over.
    void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }
    void setSelected(bool selected);
    bool isSelected() const { return selected_; }
    void setHighlighted(bool highlighted);
    bool isPressed() const { return pressed_; }  // by a finger that is still on it
    ControlState getState() const;

    void setTouchEnabled(bool enabled) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void onExit() override;

protected:
    virtual void stateChanged() {}
    virtual void clicked() {}  // before the handlers hear of it

private:
    void replace(ControlEvent event, const Method<Node*, ControlEvent>& handler);
    void setPressed(bool pressed);

    struct Binding {
        int events;
        Method<Node*, ControlEvent> handler;
    };
    std::vector<Binding> handlers_;
    bool enabled_ = true, selected_ = false, highlighted_ = false;
    Weak<Touch> finger_;
    bool pressed_ = false;
};
