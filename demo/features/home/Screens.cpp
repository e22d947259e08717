#include "demo/play/Screens.h"

#include "Classes/HomeScene/home/houseKeeperScene.h"
#include "Classes/HomeScene/home/popupHomeMessageBoard.h"
#include "Classes/HomeScene/home/popupSearchIDLayer.h"
#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/mission/daily/DailyMissionLayer.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

namespace {

// What the demo's scripts open the home's screens with.
struct Home {
    static void openPad(int kind) {
        if (auto* pad = popupSearchIDLayer::open()) pad->setLayerType(kind);
    }
    static void enterHouseKeeper(int back) {
        director().replaceScene(houseKeeperScene::scene(static_cast<HOUSEKEEPER_RETURNTYPE>(back)));
    }
    static void enterOwn() { home::enter(MyTools::getSelfUserId(), MyTools::GetInstance()->sc_defaultRoomID); }
    static void listRooms() {
        GameNetDelegate::sharedDelegate()->CS_Home_Get_Home_Info(MyTools::GetInstance()->sc_nowUserID);
    }
    static void openBoard() { Ui(sceneChild(uiLayer::kTag)).add(popupHomeMessageBoard::create()); }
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

const Screens screens{
    {.name = "number-pad", .open = [] { popupSearchIDLayer::open(); }},
};

}  // namespace

BIND(demo) {
    module.type<Home>("Home")
        .function<&Home::openPad>("openPad")
        .function<&Home::enterHouseKeeper>("enterHouseKeeper")
        .function<&Home::enterOwn>("enterOwn")
        .function<&Home::listRooms>("listRooms")
        .function<&Home::openBoard>("openBoard")
        .function<&Home::openTasks>("openTasks")
        .function<&Home::showProfile>("showProfile");
}
