// The popups that all features share.
#include "demo/play/Screens.h"

#include "Classes/core/Hooks.h"
#include "Classes/ui/InputLayer.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/items/newRewardLayer.h"
#include "Classes/ui/tipS.h"
#include "engine/scene/Scene.h"

namespace {

void showDialog() {
    auto close = [] { commonSetting::destoryCommonSettingLayer(); };
    commonSetting::createCommonSettingLayer("要花费20钻石购买体力吗？", close, close);
}

const Screens screens{
    {"dialog", showDialog},
    {"toast", [] { tipS::create("体力不足"); }},
    {"input", [] { director().getRunningScene()->addChild(InputLayer::create(), 100); }},
    {"rewards",
     [] {
         newRewardLayer::showRewardItem({400'002, 300'001, 200'660}, {500, 3, 1});
     }},
    {"level-up", [] { hooks().showLevelUp(4, 5); }, "wait 2; tap outside"},
    {.name = "gallery", .open = "script smgr:showScene('Gallery')", .stays = true},
    {.name = "toolbox", .open = "script smgr:showScene('Toolbox')", .stays = true},
};

}  // namespace
