#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

class Label;
class NineSlice;

enum class ControlEvent : uint16_t {
    TouchDown = 1,
    DragInside = 2,
    DragOutside = 4,
    DragEnter = 8,
    DragExit = 16,
    UpInside = 32,
    UpOutside = 64,
    Cancel = 128,
    ValueChanged = 256,
};
constexpr ControlEvent operator|(ControlEvent a, ControlEvent b) {
    return static_cast<ControlEvent>(static_cast<int>(a) | static_cast<int>(b));
}

enum class ControlState : uint8_t { Normal, Highlighted, Disabled, Selected };

// Something that stands alone, takes touches and reports events.
class Control : public Layer, public Tinted {
public:
    Control();

    // Binding the same handler again doesn't make it run twice. The handler gets the control and the event.
    void bind(ControlEvent events, const Method<Node*, ControlEvent>& handler);
    void unbind(ControlEvent events, const Method<Node*, ControlEvent>& handler);
    void unbindAll() { handlers_.clear(); }
    void onClick(const Method<Node*, ControlEvent>& handler) { bind(ControlEvent::UpInside, handler); }
    void send(ControlEvent event);

    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }
    virtual void setSelected(bool selected);
    bool isSelected() const { return selected_; }
    virtual void setHighlighted(bool highlighted);
    bool isHighlighted() const { return highlighted_; }
    ControlState getState() const;

protected:
    virtual void stateChanged() {}

private:
    struct Binding {
        int events;
        Method<Node*, ControlEvent> handler;
    };
    std::vector<Binding> handlers_;
    bool enabled_ = true, selected_ = false, highlighted_ = false;
};

// A button with a title and a background for each state.
class Button : public Control {
public:
    static Button* create(NineSlice* background = nullptr) { return create({}, {}, 0, background); }
    static Button* create(const std::string& title, const std::string& font, float fontSize,
                          NineSlice* background = nullptr);
    static Button* create(const std::string& picture);  // at the picture's own size; null when missing

    void setBackground(ControlState state, NineSlice* background);
    void setBackground(ControlState state, const std::string& picture);
    NineSlice* getBackground(ControlState state) const;  // the one shown in that state
    void setPreferredSize(Size size);
    void setAdjustsBackground(bool adjusts);  // off: the background keeps its size whatever the title

    void setTitle(ControlState state, const std::string& title);
    std::string getTitle(ControlState state) const;
    void setTitleColor(ControlState state, Color3 color);
    Label* getTitleLabel() const;

    void setGrowsWhenPressed(bool grows) { grows_ = grows; }
    void setZoomsWhenPressed(bool zooms) { zooms_ = zooms; }
    void setInitialScale(float scale) { initialScale_ = scale; }  // what a press returns to
    void setClickSound(bool on) { clickSound_ = on; }

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void setOpacity(int opacity) override;
    void setColor(Color3 color) override;

protected:
    void stateChanged() override;

private:
    void arrange();

    Ref<NineSlice> backgrounds_[4];
    std::string titles_[4];
    Color3 titleColors_[4];
    Ref<Label> label_;
    Size preferredSize_;
    float initialScale_ = 1;
    bool adjusts_ = true, grows_ = true, zooms_ = true, clickSound_ = true, pressed_ = false;
};
