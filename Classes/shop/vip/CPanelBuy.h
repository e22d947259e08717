#pragma once

#include "Classes/ui/panels/CPanelBase.h"

// The panel that sells what CBuyProxy names. It has three pages: a further use of something limited, a mission's
// recommended clothes, and "no purchases left". Whether the player may buy a use, and can pay it, the server decides.
class CPanelBuy : public CPanelBase {
public:
    static constexpr const char* kName = "PanelBuy";

    CPanelBuy();
    void buildControls() override;
    void setBuyType(int type);  // VIP_RESTRICTION_TYPE

private:
    void showUses(int type);
    void showClothesPrice();
    void onBuyBtnClick();
    bool buy() const;  // whether the request went out
    void onCancelBtnClick();
    void onBuyTimeNoEnough();
    void finish();
};
