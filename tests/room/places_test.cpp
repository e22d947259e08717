// Where the player is: what is shown, whatever was asked for meanwhile.
#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/commands/RoomPresence.h"
#include "Classes/mission/SelectMissionLayer.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/net/cmd/Town.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "demo/features/avatars/Share.h"
#include "demo/features/town/Share.h"
#include "engine/base/Format.h"
#include "tests/fixtures/Stage.h"

namespace {

constexpr int kJuno = 20'001, kNell = 20'004;  // the second locks her door

class Places : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        playAs("advanced");
        server.player()->share<AvatarShare>().guestHasCome = true;
    }
    static virtualPlayer* self() {
        const auto* room = RoomPresence::getRoom();
        return room ? room->getPlayer1() : nullptr;
    }
    void walk() {
        self()->playerLogic(RoomPresence::getRoom()->getRandomCanPlaceTiledPoint(), nullptr, false);
        play(1);
    }
    void askForLockedHome() {
        home::enter(kNell, 1);
        settle();
        ASSERT_TRUE(find("popupSearchIDLayer"));
        tapOutside();
        EXPECT_FALSE(find("popupSearchIDLayer"));
    }
};

}  // namespace

TEST_F(Places, ThePlayerIsThereAtANeighboursAndInTheArena) {
    open("arena");  // which tells who may be met there
    for (const char* from : {"room", "town-map"}) {
        open(from);
        searchEmenyDat::getInstance()->enterAreanRoom();
        waitFor("AreanHelloWorld");
        play(1.5f);
        EXPECT_TRUE(self()) << "in the arena, from the " << from;
    }
    open("room");
    steps("tap iconUI_viewBTN; tap frdUI_npcBTNUnWork; tap row 0 拜访; see npcUILayer; wait 1.5");
    EXPECT_TRUE(self()) << "at a neighbour's";
}

TEST_F(Places, ARefusedVisitChangesNothing) {
    open("town-map");
    askForLockedHome();
    const int walks = server.received(cmd::kWalkInTown);
    walk();
    EXPECT_EQ(server.received(cmd::kWalkInTown), walks + 1);
    EXPECT_EQ(server.received(cmd::kWalkAtHome), 0);

    open("courtyard");
    askForLockedHome();
    EXPECT_TRUE(me().isTingYuanWorld());

    open("story");
    askForLockedHome();
    tap("cca_nextAct");
    EXPECT_TRUE(waitFor("StoryLayer_new"));
}

TEST_F(Places, ALostAnswerLeavesAHomeAHome) {
    open("room");
    server.delay(cmd::kEnterCourtyard);
    tap("iconUI_gardenBTN_2");
    frames(5);
    server.hangUp();
    playUntil([&] { return server.received(cmd::kRelogin) == 1; }, "the line");
    settle();
    const int walks = server.received(cmd::kWalkAtHome);
    walk();
    EXPECT_EQ(server.received(cmd::kWalkAtHome), walks + 1);
}

// The choice of missions opens anywhere: a cloth's sources lead there.
TEST_F(Places, ALookAtTheMissionsLeavesAHomeAHome) {
    open("room");
    steps("push 10009");
    play(1);
    SelectMissionLayer::setSelectMissonLayerWithParameter(2, 1, MAIN_MISSION_TYPE);
    settle();
    EXPECT_TRUE(me().isRoomWorld());
    SelectMissionLayer::destorySelectMissionLayer();
    settle();
    ASSERT_TRUE(RoomPresence::getRoom()->getPlayer(AvatarShare::kGuest));
    steps("push 10018");
    play(1);
    EXPECT_FALSE(RoomPresence::getRoom()->getPlayer(AvatarShare::kGuest)) << "who goes is seen to go";
}

// The server takes both in their order: into the map, and out again.
TEST_F(Places, WhoLeavesTheChooserIsNotInTown) {
    open("town");
    server.setPaused(true);
    tap("community_mapLibrary");
    frames(5);
    tap("community_back");
    frames(5);
    server.setPaused(false);
    settle();
    play(1);
    EXPECT_EQ(server.player()->share<TownShare>().map, 0u);
    EXPECT_TRUE(find("MainScene"));
    EXPECT_EQ(me().getTownMap(), 0);
}

TEST_F(Places, WhoLeavesForTheHubIsVisitingNobody) {
    open("room");
    server.setPaused(true);
    home::enter(kJuno, 1);
    frames(5);
    tap("homeUI_zhijiemian");
    waitFor("MainScene");
    server.setPaused(false);
    settle();
    play(1);
    EXPECT_TRUE(find("MainScene"));
    EXPECT_FALSE(me().isRoomWorld());
}
