#include "Classes/ui/items/buyPlusNode.h"

#include <algorithm>

#include "Classes/core/Events.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/ui/Looks.h"
#include "Classes/ui/tipS.h"
#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"

namespace {

// Steps once when it is let go, and meanwhile faster and faster from the first second on.
class StepButton : public Sprite, public TouchDelegate {
public:
    static StepButton* create(const char* picture, const Method<>& step, bool swallows) {
        auto* button = make<StepButton>(step, swallows);
        button->setPicture(picture);
        return button;
    }
    StepButton(const Method<>& step, bool swallows) : step_(step), swallows_(swallows) {}

    int getTouchOrder() const override { return getDrawOrder(); }
    void onEnter() override {
        Sprite::onEnter();
        director().getTouchDispatcher().addTargeted(this, -612, swallows_);
    }
    void onExit() override {
        director().getTouchDispatcher().remove(this);
        Sprite::onExit();
    }

    bool ccTouchBegan(Touch* touch) override {
        if (!isShown() || !contains(touch)) return false;
        stopAllActions();
        setScale(0.99f);
        runAction(act::scaleTo(0.1f, 0.97f));
        heldTime_ = 0;
        scheduleUpdate();
        return true;
    }
    void ccTouchMoved(Touch* touch) override {
        if (!contains(touch) && getScale() < 1) letGo();
    }
    void ccTouchEnded(Touch*) override {
        letGo();
        step_();
    }
    void ccTouchCancelled(Touch*) override { letGo(); }

    void update(float seconds) override {
        heldTime_ += seconds;
        if (heldTime_ > 1) schedule(method(this, &StepButton::updateSpeed), std::max(0.5f / heldTime_, 0.1f));
    }

private:
    void updateSpeed(float) { step_(); }
    void letGo() {
        stopAllActions();
        runAction(act::scaleTo(0.1f, 1));
        unscheduleAll();
    }

    Method<> step_;
    bool swallows_;
    float heldTime_ = 0;
};

}  // namespace

bool buyPlusNode::init() {
    background_ = NineSlice::create();
    background_->setPicture("ui/commonUI/commonUI_ellipseBG1.png");
    background_->setInsetLeft(15);
    background_->setInsetRight(15);
    background_->setPreferredSize({50, 29});
    addChild(background_);
    label_ = Label::create("", "Arial", 20);
    label_->setFontFillColor(ink::kBrown);
    addChild(label_);
    setBuyNum(step_);

    auto* plus = StepButton::create(
        "ui/commonUI/commonUI_plus2.png", [this] { plusNumber(); }, false);
    plus->setPosition(50, 0);
    addChild(plus);
    auto* minus = StepButton::create(
        "ui/commonUI/commonUI_minus2.png", [this] { minusNumber(); }, true);
    minus->setPosition(-50, 0);
    addChild(minus);
    return true;
}

void buyPlusNode::reset(int step) {
    step_ = std::max(step, 1);
    setBuyNum(step_);
    announce("BUYPLUSNODE_NUMBER_CHANGE");
}

void buyPlusNode::setMinNumber(int count) {
    if (count >= 0) min_ = count * step_;
}

void buyPlusNode::setMaxNumber(int count) {
    if (count < 0) return;
    max_ = count * step_;
    setBuyNum(number_);  // some show the limit
}

int buyPlusNode::getBuyNumber() const { return number_ / step_; }

void buyPlusNode::setBuyNum(int number) {
    number_ = number;
    showNumber(std::to_string(number));
}

void buyPlusNode::showNumber(const std::string& text) { label_->setString(text); }

void buyPlusNode::step(int direction) {
    if (direction > 0 ? number_ >= max_ : number_ <= min_) {
        if (showsError_) tipS::create(text(direction > 0 ? "buyPlusNode_MaxNum" : "buyPlusNode_MinNum"), 0);
        return;
    }
    setBuyNum(number_ + direction * step_);
    announce("BUYPLUSNODE_NUMBER_CHANGE", this);
}

bool scrollNumbersNode::init() {
    if (!buyPlusNode::init()) return false;
    background_->setVisible(false);
    return true;
}

void scrollNumbersNode::setBuyNum(int number) {
    number_ = number;
    showNumber(std::to_string(number) + "/" + std::to_string(max_));
}
