#pragma once

#include "Classes/ui/Popup.h"

// Asks before decorate mode is left with changes that aren't saved. A child of the home's display.
class popupRoomSetting : public Popup<popupRoomSetting> {
public:
    static constexpr Place kPlace{.dim = 0};

    bool init() override;

private:
    void accept();
    void cancel();
};
