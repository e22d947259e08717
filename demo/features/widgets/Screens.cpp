// The popups that all features share.
#include "demo/play/Screens.h"

#include "Classes/core/Hooks.h"
#include "Classes/ui/InputLayer.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/items/newRewardLayer.h"
#include "Classes/ui/tipS.h"
#include "demo/play/Playtester.h"
#include "engine/scene/Scene.h"

namespace {

void showDialog() {
    auto close = [] { commonSetting::destoryCommonSettingLayer(); };
    commonSetting::createCommonSettingLayer("要花费20钻石购买体力吗？", close, close);
}

void showInput() {
    auto* input = InputLayer::create();
    input->setHodePlace("写下你的愿望");
    director().getRunningScene()->addChild(input, 100);
}

// These two fade in.
void showToast(Playtester& tester) {
    tipS::create("体力不足");
    tester.play(1.5f);
}

void showLevelUp(Playtester& tester) {
    hooks().showLevelUp(4, 5);
    tester.play(2);
}

const Screens screens{
    {"dialog", showDialog},
    {"toast", showToast},
    {"input", showInput},
    {"rewards",
     [] {
         newRewardLayer::showRewardItem({400'002, 300'001, 200'660}, {500, 3, 1});
     }},
    {"level-up", showLevelUp},
    {.name = "gallery", .open = "script smgr:showScene('Gallery')", .stays = true},
    {.name = "toolbox", .open = "script smgr:showScene('Toolbox')", .stays = true},
};

}  // namespace
