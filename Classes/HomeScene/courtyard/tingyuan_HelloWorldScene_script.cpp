#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/HomeScene/courtyard/tingyuan_HelloWorldScene.h"
#include "Classes/core/player/MyTools.h"
#include "engine/script/Binder.h"

namespace {

using Garden = tingyuan_HelloWorldScene;

void refreshFlowerShowLua() {
    if (auto* garden = Garden::get_TingYuan_HelloWorldScene()) garden->refreshFlowerShow();
}

void BtnEnterRoomLua() {
    if (auto* garden = Garden::get_TingYuan_HelloWorldScene()) garden->BtnEnterRoom(nullptr);
}

void setENTER_TINGYUAN_lua(bool entering) { TingYuanManager::getInstance()->setENTER_TINGYUAN(entering); }

}  // namespace

BIND(room) {
    module.type<Garden>("tingyuan_HelloWorldScene", base<virtualHelloWorld>)
        .function<&Garden::get_TingYuan_HelloWorldScene>("get_TingYuan_HelloWorldScene")
        .function<&Garden::showReward_strMyToolItem>("showReward_strMyToolItem")
        .function<&refreshFlowerShowLua>("refreshFlowerShowLua")
        .function<&BtnEnterRoomLua>("BtnEnterRoomLua")
        .function<&setENTER_TINGYUAN_lua>("setENTER_TINGYUAN_lua");
}
