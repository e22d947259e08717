#pragma once

#include "Classes/ui/Ui.h"

constexpr const char* kBackPicture = "ui/iconUI/iconUI_backStepIcon.png";

// In the upper left corner of the screen, over the currency bar.
inline Ui addBackButton(const Ui& screen) {
    Ui button = screen.addButton(kBackPicture).z(1);
    return button.at(button.middle().x, screenTop() - button.middle().y);
}
