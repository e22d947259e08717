#pragma once

#include "Classes/shop/activities/ActivityPopup.h"

// The gift for a first purchase of diamonds: invites to it, then hands the gift out.
class FstPayActivity : public Popup<FstPayActivity, ActivityPopup> {
public:
    static constexpr Place kPlace{.coversFigure = true};

    explicit FstPayActivity(int touchPriority = kUsualPriority) : Popup(touchPriority) {}
    bool init() override;
    void initData();

private:
    void PayBtn();
};
