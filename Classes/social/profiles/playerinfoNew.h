#pragma once

#include "Classes/social/profiles/IdCard.h"

// The player's own card.
class playerinfoNew : public Popup<playerinfoNew, IdCard> {
public:
    static constexpr int kTag = 302;
    static constexpr Place kPlace{.tag = kTag, .z = 201, .dim = 0, .coversFigure = true, .stacks = true};

    explicit playerinfoNew(int touchPriority) { setTouchPriority(touchPriority); }
    bool init() override;  // fails until the own profile has been fetched
    void onEnter() override;
    void onExit() override;

private:
    void setPlayerInfo();
    void showValues();
    void showPartner();

    int askedForPartner_ = 0;
};
