#include "Classes/HomeScene/home/FurniturePanel.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/room/AStarPathFinder.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/room/HelloWorld.h"
#include "Classes/room/people/virtualPlayer.h"
#include "bench/Game.h"
#include "engine/base/ObjectCount.h"
#include "engine/scene/Scene.h"

namespace {

constexpr int kSize = 36, kPieces = 150, kWalkers = 20;

// The largest room, full of chairs and sofas and small enough to be seen whole.
class FullRoom : public Game {
public:
    explicit FullRoom(benchmark::State& state) : Game(state) {
        furnish(*MyTools::GetInstance());

        auto* scene = Scene::create();
        auto* root = Node::create();
        root->setScale(0.27f);
        root->setPosition(-180, 250);
        root->addChild(room = HelloWorld::create());
        scene->addChild(root);
        director().replaceScene(scene);
        director().runFrame(1 / 60.f);
    }

    HelloWorld* room;

private:
    static void furnish(MyTools& tools) {
        constexpr int kChair = 100'006, kSofa = 100'007;
        tools.sc_nowUserID = kNpcOwner;
        tools.sc_nowRoomID = 1;
        tools.sc_nowRoomScale = kSize;
        tools.setExTestZoomSizeByRoomSize(kSize);
        for (int i = 0; i < kPieces; ++i) {
            FurnitureCopy& piece = tools.nowFurniture.emplace_back();
            piece.uid = i + 1;
            piece.itemId = i % 3 ? kChair : kSofa;
            piece.room = 1;
            piece.x = 2 + i % 11 * 3;
            piece.y = 3 + i / 11 * 2 + i % 2;
        }
    }
};

// From corner to corner, with the look at the furniture.
void pathThroughAFullRoom(benchmark::State& state) {
    FullRoom full(state);
    auto search = [&full] { return AStarPathFinder(full.room, nullptr).find({0, 0}, {kSize - 1, kSize - 1}); };
    if (!search()) return state.SkipWithError("no path");
    atMost(state, "ms", meanMilliseconds(state, search), 0.2);
}
BENCHMARK(pathThroughAFullRoom)->Iterations(2000)->Unit(benchmark::kMillisecond);

// Everybody sets out again on arriving.
void frameWithWalkingAvatars(benchmark::State& state) {
    FullRoom full(state);
    HelloWorld* room = full.room;
    const std::vector<int> clothes{200'005, 200'022, 200'660, 200'662}, worn(clothes.size(), kClothWorn);
    for (int i = 0; i < kWalkers; ++i) {
        auto* avatar = room->createPlayer(20'001 + i, "客人", 0, 0, room->getRandomCanPlaceTiledPoint(), true, clothes,
                                          clothes, worn);
        avatar->schedule([=] {
            if (avatar->getNumberOfRunningActions() == 0)
                avatar->netCallbackPlayerLogic(room->getRandomCanPlaceTiledPoint(), nullptr, true);
        });
    }
    atMost(state, "ms a frame", measureFrames(state).milliseconds, 3);
    state.counters["on screen"] = room->getVisibleGroundItemsArray()->count();
}
BENCHMARK(frameWithWalkingAvatars)->Iterations(1000)->Unit(benchmark::kMillisecond);

void frameOfAStillRoom(benchmark::State& state) {
    FullRoom full(state);
    for (int i = 0; i < 10; ++i) director().runFrame(1 / 60.f);
    atMost(state, "allocations", measureFrames(state).allocations, 0);
}
BENCHMARK(frameOfAStillRoom)->Iterations(1000)->Unit(benchmark::kMillisecond);

// Through the scene's root, with a guest in the room; beside the first visit.
void enteringAndLeaving(benchmark::State& state) {
    FullRoom full(state);
    MyTools* tools = MyTools::GetInstance();
    tools->sc_nowUserID = 20'001;
    tools->userListAdd({20'001, 0, 0, "客人", 0, 0, {{1, 200'005, kClothWorn}, {2, 200'660, kClothWorn}}});
    auto visit = [&full] {
        EXTestZoomControllerLayer::showScene();
        director().runFrame(1 / 60.f);
        auto* root = sceneChild<EXTestZoomControllerLayer>(room_stage::kRootTag);
        root->initData(1);
        while (!child(root, room_stage::kRoomTag) || child(root, room_stage::kShieldTag)) director().runFrame(0.05f);
        full.settle();  // the guest's profile comes
        director().replaceScene(Scene::create());
        full.frames(3);
    };
    visit();
    const double objects = countLivingObjects(), textures = TextureCache::get().count();
    for (auto _ : state) visit();
    atMost(state, "more objects", countLivingObjects() - objects, 0);
    atMost(state, "more textures", TextureCache::get().count() - textures, 0);
}
BENCHMARK(enteringAndLeaving)->Iterations(50)->Unit(benchmark::kMillisecond);

// From all of 2,000 owned pieces to a tab, or back, with the frame that shows it.
void changeOfTheFurnitureTab(benchmark::State& state) {
    constexpr int kOwned = 2000, kFirstKind = 100'001, kKinds = 14, kFirstTab = 1, kBackToAll = 6;
    FullRoom full(state);
    std::vector<FurnitureCopy> stored;
    for (int i = kPieces; i < kOwned; ++i) stored.push_back({-i, kFirstKind + i % kKinds});
    full.room->addRecords(stored);
    auto* panel = make<FurniturePanel>(Ui());
    director().getRunningScene()->addChild(panel);
    panel->openSelectFurnitureTable(full.room);
    int tab = kBackToAll;
    auto change = [&] {
        panel->choostItemTypeByIndex(tab = tab == kFirstTab ? kBackToAll : kFirstTab);
        director().runFrame(1 / 60.f);
    };
    atMost(state, "ms", meanMilliseconds(state, change), kOneFrame);
    state.counters["pieces"] = full.room->getFurnitureItemDetailArray()->count();
}
BENCHMARK(changeOfTheFurnitureTab)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
