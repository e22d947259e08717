#pragma once

#include "Classes/ui/Ui.h"

// Chooses a quantity with a plus and a minus button, which repeat while they are held. Every change fires
// "BUYPLUSNODE_NUMBER_CHANGE" with this node.
//
// It counts in steps: number and limits are held times the step, so reset() goes before the limits are set.
class buyPlusNode : public Node {
public:
    static buyPlusNode* create() { return make<buyPlusNode>(); }
    bool init() override;

    void reset(int step);
    void setMinNumber(int count);  // a negative one changes nothing
    void setMaxNumber(int count);
    int getBuyNumber() const;  // how many steps
    virtual void setBuyNum(int number);
    virtual void setShowError(bool shows) { showsError_ = shows; }  // a toast when a limit is reached

    void plusNumber(Object* = nullptr) { step(1); }
    void minusNumber(Object* = nullptr) { step(-1); }

protected:
    Ui background_, label_;
    int number_ = 0, min_ = 1, max_ = 99;

private:
    void step(int direction);
    int inSteps(int count) const;

    int step_ = 1;
    bool showsError_ = true;
};

// The same without a frame; shows the highest number too: "3/10".
class scrollNumbersNode : public buyPlusNode {
public:
    static scrollNumbersNode* create() { return make<scrollNumbersNode>(); }
    bool init() override;
    void setBuyNum(int number) override;
};
