#include "demo/play/Screens.h"

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/story/StoryLayer_new.h"
#include "Classes/story/StoryProgress.h"
#include "Classes/story/ZoomControllerLayer.h"
#include "demo/play/Playtester.h"
#include "engine/base/Scheduler.h"
#include "engine/scene/Scene.h"
#include "engine/script/Binder.h"

namespace {

// Nothing else tells the scripts that a scene has begun to run.
class SceneWatch : public Object, public CSingleton<SceneWatch> {
public:
    static void start() { director().getScheduler().scheduleUpdate(getInstance(), 0); }

    void update(float) override {
        const Scene* scene = director().getRunningScene();
        if (scene && std::exchange(seen_, scene->getId()) != scene->getId()) notifyScripts("SceneRuns");
    }

private:
    unsigned seen_ = 0;
};

void enterScene(Playtester& tester, int world) {
    me().arrive({.fittingRoomWorld = 2, .sc_nowUserID = kNpcOwner});
    story::moveTo({world, 1});
    ZoomControllerLayer::enterMissionRoom(ZoomControllerLayer::kPlain, false);
    tester.waitFor("storyBegin");
    tester.waitUntilGone("storyBegin");
}

void enterFlowerShop(Playtester& tester) { enterScene(tester, 20'301); }

void talkInGarden(Playtester& tester) {
    enterScene(tester, 20'401);
    Steps("tap cca_nextAct; see garden_tall; tap 320,600; see bg_garden; wait 2")(tester);
}

void talkToFlorist(Playtester& tester) {
    enterFlowerShop(tester);
    tester.tap("cca_nextAct");
    tester.waitFor("StoryLayer_new");
    tester.play(0.5f);  // the black screen is gone
}

void skipToMission(Playtester& tester) {
    talkToFlorist(tester);
    tester.tap("mainUI_tiaoguo");
}

const Screens screens{
    {.name = "story", .open = enterFlowerShop, .close = "tap iconUI_backStepIcon"},
    {.name = "story-talk", .open = talkToFlorist, .close = "tap iconUI_backStepIcon"},
    {.name = "story-picture", .open = talkInGarden, .close = "tap iconUI_backStepIcon"},
    {.name = "story-mission", .open = skipToMission, .close = "tap btn_cancel; tap iconUI_backStepIcon"},
};

}  // namespace

BIND(demo) {
    module.function<&SceneWatch::start>("watchScenes").function<&StoryLayer_new::crateStoryLayer>("crateStoryLayer");
}
