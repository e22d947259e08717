#pragma once

#include "Classes/core/player/Changes.h"
#include "Classes/ui/Popup.h"

// What the activities' popups share. A touch beside the window closes them and brings the red points up to date.
class ActivityPopup : public ModalPopup {
protected:
    static constexpr int kUsualPriority = -512;
    enum PayReward { PAY_FIRST = 1, PAY_MONTH = 2 };

    ActivityPopup(const Place& place, int touchPriority);

    bool showWindow(const std::string& layout, const Tags& window);  // false without that layout
    void tappedOutside(Touch*) override;
    static void report(const char* button);

    Ui root_;
};
