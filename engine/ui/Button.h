#pragma once

#include <optional>
#include <string>

#include "engine/ui/Control.h"

class Label;
class NineSlice;

// A button with a title and a background for each state. What a state lacks is taken from the normal one.
class Button : public Control {
public:
    static Button* create(NineSlice* background = nullptr) { return create({}, "Arial", 20, background); }
    static Button* create(const std::string& title, const std::string& font, float fontSize,
                          NineSlice* background = nullptr);
    static Button* create(const std::string& picture);  // at the picture's own size; null when missing
    Button(const std::string& title, const std::string& font, float fontSize);

    void setBackground(ControlState state, NineSlice* background);
    void setBackground(ControlState state, const std::string& picture);
    NineSlice* getBackground(ControlState state) const;  // the one shown in that state
    void setPreferredSize(Size size);
    void setAdjustsBackground(bool adjusts);  // off: the background keeps its size whatever the title

    void setTitle(ControlState state, const std::string& title);
    std::string getTitle(ControlState state) const;
    void setTitleColor(ControlState state, Color3 color);
    Label* getTitleLabel() const { return label_; }

    // Both enlarge the button while it is pressed: a little each, more together. On by default.
    void setGrowsWhenPressed(bool grows) { grows_ = grows; }
    void setZoomsWhenPressed(bool zooms) { zooms_ = zooms; }
    void setClickSound(bool on) { clickSound_ = on; }

    void setOpacity(int opacity) override;
    void setColor(Color3 color) override;
    void onExit() override;

protected:
    void stateChanged() override;
    void clicked() override;

private:
    void arrange();
    void scaleForPress();
    template <class Change>
    void changePictures(Change&& change);

    Ref<NineSlice> backgrounds_[4];
    std::string titles_[4];
    std::optional<Color3> titleColors_[4];
    Ref<Label> label_;
    Size preferredSize_, pictureSize_;
    Point restScale_{1, 1};
    bool adjusts_ = true, grows_ = true, zooms_ = true, clickSound_ = true, enlarged_ = false;
};
