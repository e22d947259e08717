#pragma once

#include <vector>

#include "Classes/shop/activities/ActivityPopup.h"

// The five gifts for the diamonds bought this month.
class MthPayActivity : public Popup<MthPayActivity, ActivityPopup> {
public:
    static constexpr Place kPlace{};

    explicit MthPayActivity(int touchPriority = kUsualPriority) : Popup(touchPriority) {}
    bool init() override;
    void initData();

private:
    enum class Gift { NotReached, Waits, Taken };
    void PayBtn();
    void rewardBtnFunc(int tier);

    std::vector<Gift> rewardStateVec;
};
