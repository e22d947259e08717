#pragma once

#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/ui/Popup.h"

// What the own ID card and another player's share. Only the own one has buttons for editing.
class IdCard : public ModalPopup {
public:
    void BtnBack() { close(); }
    void BtnVip();
    void showSettingLayer();
    void changeNickBtn();
    void changeSignBtn();
    void changetitleBtn();
    void changeconselBtn();
    void showModifyWenHouYu();
    void modifyWelecomDes(const std::string& greeting);

    // The server has agreed.
    void modifynickname(const std::string& nick);
    void modifyGreen(const std::string& greeting);
    void modifyTitle(int titleId);
    void modifyBirthday(int signId);

protected:
    static constexpr Tags kVip{1000, 1, 3, 1}, kGreetingFrame{1000, 1, 101};

    using ModalPopup::ModalPopup;
    void showPerson(const std::string& nick, int level, int vip, const std::string& greeting);
    void showRank(int level, int vip);
    void showGreeting(const std::string& greeting);
    void showFigure(int sex, const std::vector<int>& clothes);

    Ref<_strPlayerInfo> record_;
    Ui root_, greeting_;
};
