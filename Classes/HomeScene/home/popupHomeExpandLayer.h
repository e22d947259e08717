#pragma once

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/ui/Popup.h"

// What the next size of the room costs.
class popupHomeExpandLayer : public Popup<popupHomeExpandLayer> {
public:
    static constexpr Place kPlace{.tag = 116, .dim = 0};

    bool init() override;  // fails, with a toast, for a size that the table doesn't reach

private:
    void accept();

    home::Expansion expansion_;
};
