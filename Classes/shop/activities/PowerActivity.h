#pragma once

#include "Classes/shop/activities/ActivityPopup.h"

// The stamina that is given out three times a day.
class PowerActivity : public Popup<PowerActivity, ActivityPopup> {
public:
    static constexpr Place kPlace{.tag = 1311, .z = 100, .coversFigure = true};

    explicit PowerActivity(int touchPriority = kUsualPriority) : Popup(touchPriority) {}
    bool init() override;
    void initData();
    void initPic();
    void setPowerInfo(int noon, int evening, int night);  // 1: collected

private:
    void getPowerBtn();
};
