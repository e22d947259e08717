#pragma once

#include "Classes/ui/Popup.h"

// Tells how to get a partner.
class CPGetTips : public Popup<CPGetTips> {
public:
    static constexpr Place kPlace{.tag = 485, .z = 100, .priority = -415};

    bool init() override;

private:
    void onKnowButton() { close(); }
    void onAddFriendButtion();
    void onShopButtion();
    void onRoseButtion() { onShopButtion(); }
};
