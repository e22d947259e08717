#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// The shop hub: the ways to the draws, the workshop, the shops and the activities. It stays open below what it opens.
class CPanelShopEnter : public CPanelBase {
public:
    static constexpr const char* kName = "PanelShopEnter";

    CPanelShopEnter();
    void buildControls() override;
    void adjustScreen() override;

private:
    void setShopInfo();
    void showFreeDraws();
    void onCloseBtnClick() { close(); }
    void onGoBtnClick();
    void onFlowerClick();
    void onTailorViewClick(int index);
    void onShopViewClick(int index);
    void onActiveBtnClick(int id);

    Ui freeDraws_;
};
