#pragma once

#include "Classes/shop/activities/ActivityPopup.h"

// The gift for a first purchase of diamonds: invites to it, then hands the gift out.
class FstPayActivity : public Popup<FstPayActivity, ActivityPopup> {
public:
    static constexpr Place kPlace{.coversFigure = true};

    explicit FstPayActivity(int touchPriority = kUsualPriority) : Popup(touchPriority) {}
    static bool isOffered();  // until the gift is taken
    bool init() override;
    void initData();

private:
    void PayBtn();
};
