#include "demo/play/Screens.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/story/StoryProgress.h"

namespace {

constexpr int kFirstStoryRoom = 20'301;

void enterMission(int gate, int mission) {
    me().takeUpMission(gate, mission);
    story::moveTo({gate == kNoviceWorld ? kFirstStoryRoom : gate * 10'000 + mission * 100 + 1, 1});
    FittingRoomScene::enter(Occasion::ofMission());
}

void dressHousekeeper() {
    me().arriveToDress();
    FittingRoomScene::enter({.sex = !MyTools::getSelfSex()});
}

const Screens screens{
    {.name = "fitting-room", .open = "tap mainUI_clothesIcon", .close = "tap iconUI_backStepIcon"},
    {.name = "fitting-search", .open = "tap mainUI_clothesIcon; tap btn_bigSearch", .stays = true},
    {.name = "fitting-housekeeper", .open = dressHousekeeper, .stays = true},
    {.name = "fitting-mission", .open = [] { enterMission(2, 3); }, .stays = true},
    {.name = "fitting-novice", .open = [] { enterMission(kNoviceWorld, 0); }, .stays = true},
};

}  // namespace
