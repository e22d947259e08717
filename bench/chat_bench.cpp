#include "Classes/app/GameApplication.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/social/chat/CChatProxy.h"
#include "Classes/social/friends/FriendsLayer.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "bench/Frames.h"
#include "engine/base/ObjectCount.h"
#include "engine/base/Platform.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"

namespace {

class EmptyScene {
public:
    EmptyScene() {
        director().setView(view_.get());
        Files::get().setAssetFolder(DEMO_CONTENT);
        game_.applicationDidFinishLaunching();
        while (!director().getRunningScene()) frame();
        director().replaceScene(Scene::create());
        frame();
    }
    ~EmptyScene() { destroyDirector(); }
    static void frame() { director().runFrame(1 / 60.f); }

private:
    struct Quiet : Platform {
        Quiet() { setPlatform(this); }
        ~Quiet() override { setPlatform(nullptr); }
        void writeLog(std::string_view, LogLevel, std::string_view) override {}
    } platform_;
    std::unique_ptr<View> view_ = View::open({640, 1136, true, {}});
    GameApplication game_;
};

// With the chat open: less than 16 ms, and after 100,000 lines no more objects than after the first hundred.
void hundredLinesInOneFrame(benchmark::State& state) {
    EmptyScene scene;
    auto* chat = CChatProxy::getInstance();
    chat->openPanel(director().getRunningScene(), CChatProxy::ChatChannel_World);
    int number = 0;
    auto burst = [&] {
        for (int i = 0; i < 100; ++i)
            chat->addHistory({.userId = 20'001, .name = "朱诺", .context = "今天去哪儿玩？" + std::to_string(++number)},
                             CChatProxy::ChatChannel_World);
        scene.frame();
    };
    burst();
    const auto objects = static_cast<double>(countLivingObjects());
    for (auto _ : state) burst();
    state.counters["more objects"] = static_cast<double>(countLivingObjects()) - objects;
}
BENCHMARK(hundredLinesInOneFrame)->Iterations(1000)->Unit(benchmark::kMillisecond);

// Only the portraits in sight are drawn, so 500 friends take as long as 5.
void listOfFriends(benchmark::State& state) {
    EmptyScene scene;
    auto* screen = FriendsLayer::open();
    for (int id = 1; id <= state.range(0); ++id) {
        auto* profile = make<_strPlayerInfo>();
        profile->userId = id;
        playerInfoDat::getInstance()->addPlayerInfo(profile);
        MyTools::GetInstance()->addFriendsData(id, 0, 1);
    }
    for (auto _ : state) {
        screen->refreshNowTable();
        scene.frame();
    }
}
BENCHMARK(listOfFriends)->Arg(5)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
