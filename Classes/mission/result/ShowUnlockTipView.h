#pragma once

#include <functional>
#include <vector>

#include "Classes/ui/Popup.h"

// Announces the features that have opened, each once. After a moment a touch closes it.
class ShowUnlockTipView : public Popup<ShowUnlockTipView> {
public:
    static constexpr Place kPlace{.tag = 1112, .z = 888, .dim = 0, .priority = -896};

    struct Feature {
        const char* lock;
        int guide;           // its checkpoint; 0: it has no guide
        int guideUntouched;  // the highest value of that checkpoint at which the tip still shows
        int tip;             // the checkpoint that tells that the tip was shown
        const char* icon;
    };
    // Those that are unlocked, and of which the player has seen neither guide nor tip.
    static std::vector<Feature> newFeatures(const std::function<int(int checkPoint)>& valueOf);

    bool init() override;
    void initUI(int missionId);  // closes it when there is nothing new
    void announceFeatures(const std::vector<Feature>& features);
    void canRemove(float) { removable_ = true; }
    bool ccTouchBegan(Touch* touch) override;

private:
    bool removable_ = false;
};
