#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

// Opens the horn's panel, and knows how many horns the player is about to buy.
class CChatAreaProxy : public CProxyBase, public CSingleton<CChatAreaProxy> {
public:
    void openUI();

    int getCurBuyNum() const { return buyNum_; }
    void setBuyNum(int count) { buyNum_ = count; }
    void addBuyNum(int more);  // stays within 1 to 99

    int getHornItemID() const { return 500'005; }
    int getHornProductID() const { return 99'999; }

private:
    int buyNum_ = 0;
};
