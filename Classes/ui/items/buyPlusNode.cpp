#include "Classes/ui/items/buyPlusNode.h"

#include <algorithm>

#include "Classes/core/Events.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/ui/tipS.h"
#include "engine/scene/Action.h"
#include "engine/ui/Control.h"

namespace {

// Steps once when it is let go, wherever the finger is by then; held, it repeats faster and faster.
class StepButton : public Control {
public:
    StepButton(const char* picture, const Method<>& step) : picture_(picture), step_(step) {}

    bool init() override {
        using enum ControlEvent;
        Ui face = Ui(this).addSprite(picture_);
        face.at(Ui(this).size(face.size()).anchor(0.5f, 0.5f).middle());
        bind(TouchDown, [this] { takeHold(); });
        bind(DragExit | UpInside | UpOutside | Cancel, [this] { letGo(); });
        bind(UpInside | UpOutside, [this] { step_(); });
        return true;
    }

    void update(float seconds) override {
        constexpr float kRepeatsAfter = 1, kFirstInterval = 0.5f, kShortestInterval = 0.1f;
        heldTime_ += seconds;
        if (heldTime_ > kRepeatsAfter)
            schedule(method(this, &StepButton::updateSpeed), std::max(kFirstInterval / heldTime_, kShortestInterval));
    }

private:
    void updateSpeed(float) { step_(); }
    void takeHold() {
        stopAllActions();
        Ui(this).scale(0.99f).run(act::scaleTo(0.1f, 0.97f));
        heldTime_ = 0;
        scheduleUpdate();
    }
    void letGo() {
        stopAllActions();
        runAction(act::scaleTo(0.1f, 1));
        unscheduleAll();
    }

    const char* picture_;
    Method<> step_;
    float heldTime_ = 0;
};

// Its touch also reaches what lies below it.
class btnPlusNode : public StepButton {
public:
    explicit btnPlusNode(buyPlusNode* owner)
        : StepButton("ui/commonUI/commonUI_plus2.png", [owner] { owner->plusNumber(); }) {
        setSwallowsTouches(false);
    }
};

class btnMinusNode : public StepButton {
public:
    explicit btnMinusNode(buyPlusNode* owner)
        : StepButton("ui/commonUI/commonUI_minus2.png", [owner] { owner->minusNumber(); }) {}
};

}  // namespace

bool buyPlusNode::init() {
    Ui chooser(this, "quantity");
    background_ = chooser.addFrame("ui/commonUI/commonUI_ellipseBG1.png", {50, 29}).insets(15, 15, 0, 0);
    label_ = chooser.addLabel("", 20);
    chooser.add(make<btnPlusNode>(this), {50, 0});
    chooser.add(make<btnMinusNode>(this), {-50, 0});
    setBuyNum(step_);
    return true;
}

void buyPlusNode::reset(int step) {
    step_ = std::max(step, 1);
    setBuyNum(step_);
    announce("BUYPLUSNODE_NUMBER_CHANGE");
}

void buyPlusNode::setMinNumber(int count) {
    if (count >= 0) min_ = inSteps(count);
}

void buyPlusNode::setMaxNumber(int count) {
    if (count < 0) return;
    max_ = inSteps(count);
    setBuyNum(number_);  // some show the limit
}

int buyPlusNode::getBuyNumber() const { return number_ / step_; }

void buyPlusNode::setBuyNum(int number) {
    number_ = number;
    label_.number(number);
}

// Of steps that would overflow, only as many as fit.
int buyPlusNode::inSteps(int count) const { return fromServer(int64_t{count} * step_) / step_ * step_; }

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
    background_.hide();
    label_.color(ink::kBrown);
    return true;
}

void scrollNumbersNode::setBuyNum(int number) {
    number_ = number;
    label_.text("%d/%d", number, max_);
}
