#pragma once

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// How much the player has of one currency. Follows the notice "ALL_MONEY_CHANGED" until it leaves the stage.
class moneyNode : public Layer {
public:
    static constexpr int kAmount = 1;  // the label's tag

    static moneyNode* create(int currencyId, int touchPriority) { return make<moneyNode>(currencyId, touchPriority); }
    moneyNode(int currencyId, int touchPriority) : currencyId_(currencyId) { setTouchPriority(touchPriority); }
    bool init() override;

    void setMoneyId(int currencyId);  // of the item table; others change nothing
    void refreshMoneyIcon();
    void valueChanged(Object* = nullptr);
    void BtnAdd(Node* sender);

    void onExit() override;

private:
    int currencyId_;
    Ui strip_, icon_, amount_, plus_;
};
