#include "demo/play/Screens.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/social/profiles/PlayerDisPlayLayer.h"
#include "demo/play/Playtester.h"

namespace {

void ask(int userId, ProfileUse use) { server().CS_Get_Player_Info(userId, use); }

// No button leads here: the own id opens the ID card.
void showOwnProfile(Playtester& tester) {
    ask(MyTools::getSelfUserId(), kOnlyRemember);
    tester.settle();
    playerInfoDat::getInstance()->setshowingPlayerId(MyTools::getSelfUserId());
    PlayerDisPlayLayer::open(-384);
}

void showOwnSettings(Playtester& tester) {
    showOwnProfile(tester);
    tester.tap("btn_editBTN");
}

const Screens screens{
    {"card-own", [] { ask(MyTools::getSelfUserId(), kShowOwnCard); }},
    {"card-other", [] { ask(20'003, kShowCard); }, "tap outside"},
    {"profile", [] { playerInfoDat::getInstance()->showPlayerInfoByUserId(20'003); }},
    {"profile-own", showOwnProfile},
    {"profile-settings", showOwnSettings, "tap 保存; tap iconUI_backStepIcon"},
};

}  // namespace
