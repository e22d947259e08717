#pragma once

#include "Classes/ui/Popup.h"

// Offers the mission that the story has led up to. Accepting opens the fitting room.
class popupAcceptMission_new : public Popup<popupAcceptMission_new> {
public:
    static constexpr Place kPlace{.tag = 9990, .z = 9990, .dim = 0, .priority = -1300};

    bool init() override;
    void accept(Object* sender = nullptr);
    void cancel(Object* sender = nullptr);

private:
    void showMission(const Ui& panelBg);
};
