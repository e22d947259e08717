#pragma once

#include "Classes/ui/Popup.h"

// A new player picks the style of the first room. The server's reply leads on, into that room.
class popupChooseFirstRoom : public Popup<popupChooseFirstRoom> {
public:
    static constexpr Place kPlace{.tag = 1000, .dim = 0, .priority = -385};

    explicit popupChooseFirstRoom(bool showGuide = false) : showGuide_(showGuide) {}  // a feature guide comes first
    void onEnter() override;

private:
    static void init2();
    void playAnimation();
    void playAnimationFinish();
    void roomTypeTouchCallBack(int roomType);
    void accept();

    bool showGuide_;
    int roomType_ = 0;
    Ui tick_, confirm_;
};
