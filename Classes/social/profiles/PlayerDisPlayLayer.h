#pragma once

#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The full profile of the player whom playerInfoDat is showing: the large figure, a card, and what one can do.
class PlayerDisPlayLayer : public Popup<PlayerDisPlayLayer> {
public:
    static constexpr Place kPlace{.tag = 260, .z = 201, .dim = 0, .stacks = true};

    explicit PlayerDisPlayLayer(int touchPriority) { setTouchPriority(touchPriority); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void giveFlowerCallBack(bool withAnimation);
    void refreshRelation();  // friends and black list have changed

    // Of the own profile; another's stays as it is.
    void modifynickname(const std::string&) { setPlayerInfo(); }
    void modifyTitle(int) { setPlayerInfo(); }
    void modifyBirthday(int) { setPlayerInfo(); }
    void modifyGreen(const std::string& greeting);
    void showModifyWenHouYu();
    void showGetTitleLayer();

private:
    bool isSelf() const;
    int partner() const;
    void setPlayerInfo();
    void refreshVIPLevel();
    void showPartner();
    void follow();
    void addGreeting();
    void fitGreeting(const std::string& greeting, Size margin);
    void addMenuButton();
    bool isBlocked() const;
    void fillCloth(Ui cell, int itemId);
    void showSources(int itemId);
    void modifyWelecomDes(const std::string& greeting);

    void BtnBack() { close(); }
    void BtnBlackList();
    void BtnSureToBlackList();
    void BtnAddFriend();
    void BtnChat();
    void BtnVisitHome();
    void BtnZan();
    void BtnSearch();
    void BtnModifySelfInfo();
    void BtnTaCp();
    void showSettingLayer();
    void showVIPLayer();

    Ref<_strPlayerInfo> record_;
    Ui root_, bubble_, greeting_, block_, chat_, befriend_, flower_, flowersLeft_, clothesGround_;
    List<int> clothes_;
    int askedForPartner_ = 0;
};
