/*
 * Draws a control as a title over one background, both picked by the control's state. The setters
 * store what belongs to a state and then call arrange, which alone works out text, colour, size
 * and visibility from the stored values. A change of state runs arrange too, and then
 * scaleForPress, which animates the scale between restScale_ and an enlarged one.
 */
#include "engine/ui/Button.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/scene/Action.h"
#include "engine/ui/Press.h"

static constexpr int kPressAction = 0x70726573;
static constexpr int kNormal = static_cast<int>(ControlState::Normal);

Button::Button(const std::string& title, const std::string& font, float fontSize)
    : label_(Label::create(title, font, fontSize)) {
    // arrange sets the label from titles_, so without this copy its first run would blank the
    // title.
    titles_[kNormal] = title;
    addChild(label_);
}

Button* Button::create(const std::string& title, const std::string& font, float fontSize, NineSlice* background) {
    auto* button = make<Button>(title, font, fontSize);
    button->setBackground(ControlState::Normal, background);
    return button;
}

Button* Button::create(const std::string& picture) {
    auto* background = NineSlice::create(picture);
    return background ? create(background) : nullptr;
}

void Button::setBackground(ControlState state, NineSlice* background) {
    auto& slot = backgrounds_[static_cast<int>(state)];
    // Setting the same background again would otherwise remove the child only to add it back.
    if (slot && slot == background) return;
    if (slot) removeChild(slot);
    slot = background;
    if (background) {
        // Read before arrange stretches the background to the button's size; afterwards the
        // picture's own size could no longer be had from it.
        if (state == ControlState::Normal) pictureSize_ = background->getContentSize();
        press::layUnder(this, background);
    }
    arrange();
}

void Button::setBackground(ControlState state, const std::string& picture) {
    // When the picture can't be made, the former background stays.
    if (auto* background = NineSlice::create(picture)) setBackground(state, background);
}

NineSlice* Button::getBackground(ControlState state) const {
    NineSlice* own = backgrounds_[static_cast<int>(state)];
    return own ? own : backgrounds_[kNormal].get();
}

void Button::setPreferredSize(Size size) {
    preferredSize_ = size;
    arrange();
}

void Button::setAdjustsBackground(bool adjusts) {
    adjusts_ = adjusts;
    arrange();
}

void Button::setTitle(ControlState state, const std::string& title) {
    titles_[static_cast<int>(state)] = title;
    arrange();
}

std::string Button::getTitle(ControlState state) const {
    const std::string& own = titles_[static_cast<int>(state)];
    // An empty title counts as none, so a state can't blank out the normal title.
    return own.empty() ? titles_[kNormal] : own;
}

void Button::setTitleColor(ControlState state, Color3 color) {
    titleColors_[static_cast<int>(state)] = color;
    arrange();
}

void Button::stateChanged() {
    arrange();
    scaleForPress();
}

void Button::arrange() {
    constexpr Size kMargin(16, 16);
    ControlState state = getState();
    // The text comes first, since the size below is measured from the label.
    label_->setString(getTitle(state));
    auto color = titleColors_[static_cast<int>(state)];
    if (!color) color = titleColors_[kNormal];
    if (color) label_->setColor(*color);

    Size size = preferredSize_ == Size() ? pictureSize_ : preferredSize_;
    if (adjusts_ && !label_->getString().empty()) {
        // The margin is the whole extra, not one per side. A title of 90 by 20 needs 106 by 36;
        // over a picture of 80 by 50 the button becomes 106 by 50.
        Size needed = label_->getContentSize() + kMargin;
        size = {std::max(size.width, needed.width), std::max(size.height, needed.height)};
    }
    setContentSize(size);
    label_->setPosition(size.middle());
    NineSlice* shown = getBackground(state);
    for (auto& background : backgrounds_) {
        if (!background) continue;
        background->setVisible(background == shown);
        background->setPreferredSize(size);
        background->setPosition(size.middle());
    }
}

void Button::scaleForPress() {
    constexpr float kSeconds = 0.05f;
    // Each switch adds half of the full growth: were kGrowth 1.2, one would give 1.1 and both 1.2.
    // With neither it is 1, and a press doesn't enlarge.
    float growth = 1 + (press::kGrowth - 1) / 2 * static_cast<float>(grows_ + zooms_);
    bool enlarge = isPressed() && growth > 1;
    // Changes of state that leave the enlargement as it is don't restart the animation.
    if (enlarge == enlarged_) return;
    enlarged_ = enlarge;
    // A press may come while the last one's end is still to be seen.
    if (enlarge && !getActionByTag(kPressAction)) restScale_ = {getScaleX(), getScaleY()};
    // Were the rest scale read halfway through shrinking, say at 1.05, the button would come to
    // rest too large and grow with each quick press.
    Point scale = enlarge ? restScale_ * growth : restScale_;
    // Two actions at once would both set the scale.
    stopActionByTag(kPressAction);
    runAction(act::scaleTo(kSeconds, scale.x, scale.y))->setTag(kPressAction);
}

void Button::onExit() {
    Control::onExit();
    if (!getActionByTag(kPressAction)) return;
    stopActionByTag(kPressAction);
    // An animation cut short would leave the button partly grown, so it jumps to its rest scale.
    setScale(restScale_.x, restScale_.y);
}

void Button::clicked() {
    if (clickSound_) press::playClickSound(getBackground(ControlState::Normal));
}

template <class Change>
void Button::changePictures(Change&& change) {
    // Hidden backgrounds are changed as well, so that a later change of state shows the same
    // opacity and colour.
    for (auto& background : backgrounds_)
        if (background) change(background.get());
    change(label_.get());
}

void Button::setOpacity(int opacity) {
    Control::setOpacity(opacity);
    changePictures([&](Node* picture) { picture->setOpacity(opacity); });
}

void Button::setColor(Color3 color) {
    Control::setColor(color);
    changePictures([&](Node* picture) { picture->setColor(color); });
}
