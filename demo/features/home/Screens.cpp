#include "demo/play/Screens.h"

#include "Classes/HomeScene/home/houseKeeperDisplayLayer.h"
#include "Classes/HomeScene/home/houseKeeperScene.h"
#include "Classes/HomeScene/home/popupSearchIDLayer.h"
#include "Classes/HomeScene/home/popupVisitHomeLayer.h"
#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/mission/daily/DailyMissionLayer.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "demo/play/OpeningTimer.h"
#include "demo/play/Playtester.h"
#include "demo/server/DemoServer.h"
#include "demo/server/PlayerState.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

namespace {

constexpr int kFriend = 20'001;

// What the demo's scripts open the home's screens with.
struct Home {
    static void openPad(int kind) {
        if (auto* pad = popupSearchIDLayer::open()) pad->setLayerType(kind);
    }
    static void enterHouseKeeper(int back) {
        director().replaceScene(houseKeeperScene::scene(static_cast<HOUSEKEEPER_RETURNTYPE>(back)));
    }
    static void enterOwn() { home::enter(MyTools::getSelfUserId(), me().sc_defaultRoomID); }
    static void enterCouples() { home::enter(MyTools::getSelfUserId(), kCoupleRoom); }
    static void listRooms() { server().CS_Home_Get_Home_Info(me().sc_nowUserID); }
    static void openBoard() {
        if (auto* display = sceneChild<uiLayer>(uiLayer::kTag)) display->openMessageBoard();
    }
    static void openTasks() {
        auto* tasks = sceneChild(DailyMissionLayer::kTag) ? nullptr : DailyMissionLayer::create();
        if (!tasks) return;
        director().getRunningScene()->addChild(tasks, 100, DailyMissionLayer::kTag);
        tasks->setSelectTab(1);
    }
    static void showProfile(int userId) {
        playerInfoDat::getInstance()->showPlayerInfoByUserId(userId ? userId : MyTools::getSelfUserId());
    }
};

// From the hub into the own room, and then these steps. Such an entry `stays`: its way out leads to the room only.
ScreenEntry atHome(const char* name, const Steps& steps) {
    auto open = [steps](Playtester& tester) {
        Screens::find("room")->open(tester);
        tester.waitFor("uiLayer");
        steps(tester);
    };
    return {.name = name, .open = open, .stays = true};
}

// For a screen that no button of the room opens.
ScreenEntry calledAtHome(const char* name, void (*open)()) {
    return atHome(name, [open](Playtester& tester) {
        tester.settle();
        if (auto* timer = dynamic_cast<OpeningTimer*>(&tester)) timer->nextScreenOpens();
        open();
    });
}

void enterCouples(Playtester& tester) {
    tester.getServer()->setData(PlayerState::kPartner, kFriend);
    tester.settle();
    Home::enterCouples();
    tester.waitFor("uiLayer");
}

void visit(Playtester& tester) {
    home::enter(kFriend, 1);
    tester.waitFor("uiLayer");
}

const Screens screens{
    atHome("home-furniture", "tap iconUI_builtBTN; tap homeUI_itemANotWork"),
    atHome("home-discard", "tap iconUI_builtBTN; tap iconUI_clearIcon; tap btn_accept; tap iconUI_backStepIcon"),
    atHome("home-expand", "tap iconUI_builtBTN; tap iconUI_mainIncreaseIcon"),
    atHome("home-rooms", "tap 房间"),
    atHome("home-room-buy", "tap 房间; tap room2"),
    atHome("home-room-edit", "tap 房间; tap iconUI_setIcon; tap room1"),
    atHome("home-settings", "tap homeUI_shezhi"),
    atHome("home-photo", "tap 拍照"),
    calledAtHome("home-messages", Home::openBoard),
    calledAtHome("housekeeper-card",
                 [] { houseKeeperDisplayLayer::createHouseKeeperDisplayLayer(MyTools::getSelfUserId()); }),
    {.name = "home-visited", .open = visit, .stays = true},
    {.name = "home-couple", .open = enterCouples, .stays = true},
    {"home-list", [] { popupVisitHomeLayer::addPopupVisitHomeLayer(); }},
    {"home-password", [] { Home::openPad(PASSWORDTYPE_LOCKED_ROOM); }},
    {"number-pad", [] { Home::openPad(PASSWORDTYPE_SEARCH_PLAYER); }},
    {"housekeeper", "tap mainUI_sirIcon; wait 1.5", "tap shopUI_bubbleBG; tap iconUI_backStepIcon"},
};

}  // namespace

BIND(demo) {
    module.type<Home>("Home")
        .function<&Home::openPad>("openPad")
        .function<&Home::enterHouseKeeper>("enterHouseKeeper")
        .function<&Home::enterOwn>("enterOwn")
        .function<&Home::enterCouples>("enterCouples")
        .function<&home::isOwn>("isOwn")
        .function<[] { return me().sc_nowRoomID; }>("getRoom")
        .function<&Home::listRooms>("listRooms")
        .function<&Home::openBoard>("openBoard")
        .function<&Home::openTasks>("openTasks")
        .function<&Home::showProfile>("showProfile");
}
