#include <gmock/gmock.h>

#include "Classes/social/couples/CPManager.h"
#include "Classes/social/profiles/PlayerDisPlayLayer.h"
#include "Classes/social/profiles/playerinfoNewother.h"
#include "Classes/social/profiles/titleManager.h"
#include "tests/fixtures/Stage.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr int kIvy = 20'003;

class Profiles : public Stage {
protected:
    void enter(const std::string& field, const std::string& words) {
        tap(field);
        type(words);
        pressReturn();
    }
    playerInfoDat* profiles() { return playerInfoDat::getInstance(); }
};

TEST_F(Profiles, TheOwnCardTakesNicknameTitleAndSign) {
    open("card-own");
    tap("改昵称");
    tap("确定");
    settle();
    EXPECT_EQ(server.received(1133), 0) << "unchanged";
    const std::string before = profiles()->ownRecord()->nick;
    tap("改昵称");
    enter("nickInput", "%s");
    tap("确定");
    settle();
    EXPECT_NE(profiles()->ownRecord()->nick, before);
    EXPECT_THAT(texts(find("playerinfoNew")), HasSubstr("%s"));

    tap("换星座");
    tap("双子座");
    tap("确定");
    settle();
    EXPECT_EQ(profiles()->getSelfConstellationId(), 3);

    tap("换称号");
    tap(row(3), "row");
    tap("确定");
    settle();
    EXPECT_NE(profiles()->getSelfTitleId(), 4) << "not owned";
    tap(row(1), "row");
    tap("确定");
    settle();
    EXPECT_FALSE(find("titleChangeNew"));
    EXPECT_THAT(texts(find("playerinfoNew")), HasSubstr("勤劳之星"));
}

TEST_F(Profiles, TheSettingsCardStaysOpenWithABadNickname) {
    open("profile-settings");
    enter("nickInput", "😀");
    tap("保存");
    settle();
    EXPECT_TRUE(find("mySettingLayer"));
    EXPECT_EQ(server.received(1133), 0);
}

TEST_F(Profiles, AnothersProfileAnswersItsButtons) {
    open("profile");
    tap("detailsUI_sohua");
    settle();
    tap("detailsUI_yisong");
    settle();
    EXPECT_EQ(server.received(1135), 1);
    tap("iconUI_addFrd");
    tap("iconUI_blackListBTN");
    settle();
    tap("btn_accept");
    settle();
    EXPECT_EQ(server.received(1080), 1);
    EXPECT_TRUE(me()->isInblackList(kIvy));

    tap("mainUI_searchBTN");
    EXPECT_EQ(rowCount(), 4);
    profiles()->removePlayerInfoByUserId(kIvy);
    tap("mainUI_searchBTN");
    EXPECT_TRUE(find("艾薇"));
    tap("mainUI_searchBTN");
    tap("iconUI_backStepIcon");
    settle();
    EXPECT_FALSE(PlayerDisPlayLayer::find());
}

TEST_F(Profiles, ANicknameReachesTheScriptsAsItIs) {
    open("profile");
    auto* ivy = profiles()->getPlayerInfoByUserId(kIvy);
    ivy->nick = "\"}) error('x";
    ivy->cpUserId = kIvy;
    announce("GET_CP_INFO");
    tap("情侣档案");
    settle();
    EXPECT_TRUE(find(ivy->nick + "和" + ivy->nick + "是一对"));
}

TEST_F(Profiles, ExpiredTitlesGoAndNewOnesAreShown) {
    playAs("advanced");
    enterGame();
    auto* titles = titleManager::getInstance();
    titles->addNewExistTitle({2, 1});
    titles->addNewExistTitle({3, 1});
    EXPECT_FALSE(find("CommonGetTips"));
    titles->addNewExistTitle({4, 0});
    EXPECT_TRUE(find("时尚名流"));
    EXPECT_THAT(titles->getExistTitleId(), ElementsAre(1, 4));
}

TEST_F(Profiles, LogoutLeavesNothingOfTheAccount) {
    open("profile");
    profiles()->addPlayerToSendFlawerList(kIvy);
    CPManager::getInstance()->getReqUserList().emplace_back();
    tap("iconUI_backStepIcon");
    me()->delSingles();
    EXPECT_FALSE(profiles()->hasPlayerInfoByUserId(kIvy));
    EXPECT_EQ(profiles()->getSendFlawerListSize(), 0);
    EXPECT_TRUE(CPManager::getInstance()->getReqUserList().empty());
    me()->publicPlayerId = kIvy;
    EXPECT_FALSE(playerinfoNewother::open(-384, nullptr)) << "without its record";
}

}  // namespace
