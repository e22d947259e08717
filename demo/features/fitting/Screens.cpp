#include "demo/play/Screens.h"

#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/story/StoryProgress.h"
#include "engine/scene/Scene.h"

namespace {

constexpr int kFirstStoryRoom = 20'301;

void enter(int world, int mission, int sex, int competitor = 0) {
    auto* me = MyTools::GetInstance();
    me->takeUpMission(world, mission);
    me->fittingRoomSex = sex;
    story::moveTo({world == kNoviceWorld ? kFirstStoryRoom : world * 10'000 + mission * 100 + 1, 1});
    director().replaceScene(FittingRoomScene::scene(competitor));
}

const Screens screens{
    {.name = "fitting-room", .open = "tap mainUI_clothesIcon", .close = "tap iconUI_backStepIcon"},
    {.name = "fitting-search", .open = "tap mainUI_clothesIcon; tap btn_bigSearch", .stays = true},
    {.name = "fitting-housekeeper", .open = [] { enter(0, 0, !MyTools::getSelfSex()); }, .stays = true},
    {.name = "fitting-mission", .open = [] { enter(2, 3, MyTools::getSelfSex()); }, .stays = true},
    {.name = "fitting-novice", .open = [] { enter(kNoviceWorld, 0, MyTools::getSelfSex()); }, .stays = true},
};

}  // namespace
