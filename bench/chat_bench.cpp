#include <unistd.h>

#include <filesystem>

#include "Classes/core/player/MyTools.h"
#include "Classes/social/chat/CChatProxy.h"
#include "Classes/social/friends/FriendsLayer.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "bench/Game.h"
#include "engine/base/ObjectCount.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"

static int waits = 0;  // for the disk, which may take longer than a frame each

extern "C" int fsync(int file) {
    ++waits;
    return fdatasync(file);
}

namespace {

// With the chat open, until 100,000 have come.
void hundredLinesInOneFrame(benchmark::State& state) {
    Game game(state);
    game.showEmptyScene();
    auto* chat = CChatProxy::getInstance();
    chat->openPanel(director().getRunningScene(), CChatProxy::ChatChannel_World);
    int number = 0;
    CChatProxy::chatInfo line;
    line.userId = 20'001;
    line.name = "朱诺";
    auto burst = [&] {
        for (int i = 0; i < 100; ++i) {
            line.context = "今天去哪儿玩？" + std::to_string(++number);
            chat->addHistory(line, CChatProxy::ChatChannel_World);
        }
        game.frames();
    };
    burst();
    const auto objects = static_cast<double>(countLivingObjects());
    atMost(state, "ms", meanMilliseconds(state, burst), kOneFrame);
    atMost(state, "more objects", countLivingObjects() - objects, 0);
}
BENCHMARK(hundredLinesInOneFrame)->Iterations(1000)->Unit(benchmark::kMillisecond);

// Each portrait that is drawn leaves a file.
void listOfFriends(benchmark::State& state) {
    Game game(state);
    game.showEmptyScene();
    auto* screen = FriendsLayer::open();
    for (int id = 1; id <= 500; ++id) {
        auto* profile = make<_strPlayerInfo>();
        profile->userId = id;
        playerInfoDat::getInstance()->addPlayerInfo(profile);
        MyTools::GetInstance()->addFriendsData(id, 0, 1);
    }
    waits = 0;
    state.counters["ms a refresh"] = meanMilliseconds(state, [&] {
        screen->refreshNowTable();
        game.frames();
    });
    std::error_code none;
    const auto drawn =
        std::distance(std::filesystem::directory_iterator(Files::get().writablePath() + "z-head", none), {});
    if (drawn == 0) return state.SkipWithError("no portrait was drawn");
    atMost(state, "portraits drawn for 500", static_cast<double>(drawn), game.rowsInView());
    atMost(state, "waits for the disk", waits, 0);
}
BENCHMARK(listOfFriends)->Iterations(20);

}  // namespace
