#include "Classes/hub/MainScene.h"
#include "Classes/mission/daily/DailyMissionManager.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

// Scripts may hand over the button or the event's object, which the hub doesn't need.
template <auto handler>
static void handle(MainScene& hub, Object*) {
    (hub.*handler)();
}

static void bindHandlers(lua::Type<MainScene>& type) {
    type.method<handle<&MainScene::enterFittingRoom>>("enterFittingRoom", defaults<nullptr>)
        .method<handle<&MainScene::enterHouseKeeperRoom>>("enterHouseKeeperRoom", defaults<nullptr>)
        .method<handle<&MainScene::enterMyRoom>>("enterMyRoom", defaults<nullptr>)
        .method<handle<&MainScene::enterStoryMissionRoom>>("enterStoryMissionRoom", defaults<nullptr>)
        .method<handle<&MainScene::openChatPanel>>("openChatPanel", defaults<nullptr>)
        .method<handle<&MainScene::BtnBackPackLayer>>("BtnBackPackLayer", defaults<nullptr>)
        .method<handle<&MainScene::BtnSearchEmeny>>("BtnSearchEmeny", defaults<nullptr>)
        .method<handle<&MainScene::BtnAchievements>>("BtnAchievements", defaults<nullptr>)
        .method<handle<&MainScene::BtnButtleGum>>("BtnButtleGum", defaults<nullptr>)
        .method<handle<&MainScene::BtnCommonRankLst>>("BtnCommonRankLst", defaults<nullptr>)
        .method<handle<&MainScene::showSkillBoard>>("showSkillBoard", defaults<nullptr>)
        .method<handle<&MainScene::BtnMail>>("BtnMail", defaults<nullptr>)
        .method<handle<&MainScene::BtnOpenDailyMission>>("BtnOpenDailyMission", defaults<nullptr>)
        .method<handle<&MainScene::BtnGuangGuang>>("BtnGuangGuang", defaults<nullptr>)
        .method<handle<&MainScene::BtnShop>>("BtnShop", defaults<nullptr>)
        .method<handle<&MainScene::BtnTingYuan>>("BtnTingYuan", defaults<nullptr>)
        .method<handle<&MainScene::BtnActive>>("BtnActive", defaults<nullptr>)
        .method<handle<&MainScene::BtnSign>>("BtnSign", defaults<nullptr>)
        .method<handle<&MainScene::BtnFirstPay>>("BtnFirstPay", defaults<nullptr>)
        .method<handle<&MainScene::BtnPublicScene>>("BtnPublicScene", defaults<nullptr>)
        .method<handle<&MainScene::refreshMyRoomRedPoint>>("refreshMyRoomRedPoint", defaults<nullptr>)
        .method<handle<&MainScene::refreshTingYuanReadPoint>>("refreshTingYuanReadPoint", defaults<nullptr>)
        .method<handle<&MainScene::onListenerMissionLayerClose>>("onListenerMissionLayerClose", defaults<nullptr>)
        .method<handle<&MainScene::onListenerCpDailyMission>>("onListenerCpDailyMission", defaults<nullptr>)
        .method<handle<&MainScene::onListenerNormalDailyMission>>("onListenerNormalDailyMission", defaults<nullptr>)
        .method<handle<&MainScene::onListenerGetDigDataCallback>>("onListenerGetDigDataCallback", defaults<nullptr>);
    type.method<[](MainScene&, Node* button) { MainScene::BtnFriends(button); }>("BtnFriends", defaults<nullptr>);
}

BIND(fitting) {
    auto type = module.type<MainScene>("MainScene", base<heroShowLayer>);
    type.function<&MainScene::scene>("scene")
        .function<&DailyMissionManager::checkNormalDailyMission>("checkNormalDailyMission")
        .function<&DailyMissionManager::checkCPDailyMission>("checkCPDailyMission")
        .function<&MainScene::enterStoryMissionRoomCallback>("enterStoryMissionRoomCallback")
        .function<&MainScene::openFriends>("openFriends")
        .method<[](MainScene&) { MainScene::getServerInfo(); }>("getServerInfo")
        .function<&MainScene::getServerInfo>("getServerInfo")
        .method<&MainScene::refreshRedPoint>("refreshRedPoint")
        .method<&MainScene::refreshDailyMissionRedPoint>("refreshDailyMissionRedPoint")
        .method<&MainScene::ActivityrefreshBtn>("ActivityrefreshBtn")
        .method<&MainScene::SignrefreshBtn>("SignrefreshBtn")
        .method<&MainScene::FirstRechargeFreshBtn>("FirstRechargeFreshBtn")
        .method<&MainScene::updateBtnPos>("updateBtnPos")
        .method<&MainScene::showChatRedPoint>("showChatRedPoint")
        .method<&MainScene::showChatBtn>("showChatBtn")
        .method<&MainScene::refreshRoomName>("refreshRoomName")
        .method<&MainScene::removeAddItemBtn>("removeAddItemBtn")
        .method<&MainScene::disPlaySelf>("disPlaySelf");
    bindHandlers(type);
}
