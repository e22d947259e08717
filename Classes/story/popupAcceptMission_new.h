#pragma once

#include "Classes/story/StoryProgress.h"
#include "Classes/ui/Popup.h"
#include "Classes/ui/nodes/CPopUIManager.h"

// Offers the mission at a position of the story. Accepting moves there, and opens the fitting room.
class popupAcceptMission_new : public Popup<popupAcceptMission_new>, public NoPopup {
public:
    static constexpr Place kPlace{.tag = 9990, .z = story::kOfferZ, .dim = 0, .priority = -1300};

    explicit popupAcceptMission_new(story::Position offered = story::getPosition()) : offered_(offered) {}
    bool init() override;
    void accept(Object* sender = nullptr);
    void cancel(Object* sender = nullptr);

private:
    void showMission(const Ui& panelBg);

    story::Position offered_;
};
