#include "Classes/app/GameApplication.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/fitting/hub/MainScene.h"
#include "Classes/ui/LoadingLayer.h"
#include "bench/Frames.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"

// The hub with a dressed figure and all its buttons: at most 3 ms. One run, because a second start in the same process
// would find pictures of the first one's display.
static void frameOfTheHub(benchmark::State& state) {
    auto view = View::open({640, 1136, true, {}});
    director().setView(view.get());
    GameApplication game;
    Files::get().setAssetFolder(DEMO_CONTENT);
    game.applicationDidFinishLaunching();
    while (!director().getRunningScene()) director().runFrame(1 / 60.f);
    MyTools::setIntegerForKey("userSex", 1);
    for (int cloth : {200656, 200022, 200335, 200336, 200584, 200627, 200399}) {
        MyTools::GetInstance()->addCloth(0, cloth, kClothWorn, 0, false);
        MyTools::GetInstance()->bag.worn.push_back({cloth, cloth, kClothWorn});
    }
    director().replaceScene(MainScene::scene(0));
    auto isLoading = [] { return !sceneChild({MainScene::kTag, 101}) || sceneChild(LoadingLayer::kTag); };
    do director().runFrame(1 / 60.f);
    while (isLoading());
    measureFrames(state);

    destroyDirector();
}
BENCHMARK(frameOfTheHub)->Iterations(1000)->UseManualTime()->Unit(benchmark::kMillisecond);
