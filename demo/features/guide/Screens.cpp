#include "demo/play/Screens.h"

#include <algorithm>

#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/guide/NoviceGuideManager.h"
#include "Classes/guide/SystemNoticeManager.h"
#include "Classes/guide/SystemSettingLayer.h"
#include "Classes/guide/popupChooseFirstRoom.h"
#include "Classes/guide/popupInputHomeName.h"
#include "Classes/navigation/NativeSceneManager.h"
#include "demo/play/Sight.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

namespace {

NoviceGuideManager& guide() { return *NoviceGuideManager::getInstance(); }

// What the demo's scripts lead the tour with.
struct Guide {
    static bool isShown(const std::string& what) { return sight::find(what); }
    static void explain(double id, const Method<Object*>& closed) {
        guide().createModelLayer(id - NoviceGuideManager::kFirstModel, closed, true);
    }
    static void pointAt(double step, const std::string& what) {
        guide().createLayer(step, 40, 0, 0, false);
        // The button, not its picture: only that is handed the tap when a popup has come between.
        Node* target = sight::findToTap(what);
        for (const auto controls = sight::controls(); target && !std::ranges::count(controls, target);)
            target = target->getParent();
        guide().resetGuidePostion(target, 0.5f);
    }
    static void enterHome() {
        NativeSceneManager::enterHouse(MyTools::getSelfUserId(), MyTools::getSelfSex(), 1, "", 18, 0, 0);
    }
    static void nameHome() { Ui(sceneChild(uiLayer::kTag)).add(popupInputHomeName::create()); }
};

void showNotices() {
    SystemNoticeManager::getInstance()->resetNeedShow();
    SystemNoticeManager::getInstance()->checkShowBoard();
}

const Screens screens{
    {"settings", [] { SystemSettingLayer::createSystemSettingLayer(); }},
    {"notices", [] { showNotices(); }, "wait 0.3; tap btn_confirm2"},
    {"feature-guide", "script Guide:explain(1, function() end); wait 1.1", "tap outside; tap outside"},
    {.name = "step-guide", .open = "script Guide:showBackPackGuide(); wait 1.1", .stays = true},
    {.name = "first-room",
     .open = "script Guide:chooseFirstRoom(); wait 1.1; tap outside; see plotUI_roger2",
     .stays = true},
    {"name-housekeeper", [] { guide().showHouseKeeperNickPanel(); }},
    {.name = "name-home", .open = "tap mainUI_homeIcon; see uiLayer; wait 1.5; script Guide:nameHome()", .stays = true},
};

}  // namespace

BIND(demo) {
    module.type<Guide>("Guide")
        .function<&Guide::isShown>("isShown")
        .function<&Guide::explain>("explain")
        .function<&Guide::pointAt>("pointAt")
        .function<&Guide::enterHome>("enterHome")
        .function<&Guide::nameHome>("nameHome")
        .function<[] { popupChooseFirstRoom::open(true); }>("chooseFirstRoom")
        .function<[] { return guide().getLocalCheckPoint(); }>("getLocalCheckPoint")
        .function<[] { guide().getCheckPoint(); }>("getCheckPoint")
        .function<[](int checkPoint) { guide().setCheckPoint(checkPoint); }>("setCheckPoint")
        .function<[](int model) { guide().setModelCheckPoint(model); }>("setModelCheckPoint")
        .function<[] { guide().showNoviceGuideRoom(); }>("showNoviceGuideRoom")
        .function<[] { guide().showBackPackGuide(); }>("showBackPackGuide")
        .function<[] { guide().showHouseKeeperNickPanel(); }>("showHouseKeeperNickPanel")
        .function<[] { guide().destoryLayer(); }>("destoryLayer");
}
