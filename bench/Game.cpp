#include "bench/Game.h"

#include <cmath>
#include <cstdlib>
#include <filesystem>

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "demo/play/Sight.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/io/UserDefaults.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/ui/TableView.h"

void openWindow() {
    static View* view = View::open({640, 1136, true, {}}).release();
    if (!view) std::exit(EXIT_FAILURE);
    director().setView(view);
    Renderer::get().setPainting(false);
}

Game::Game(benchmark::State& state) : state_(state) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    device_.log.reserve(1 << 20);  // its growth is no allocation of the game
    openWindow();
    Files::get().setAssetFolder(DEMO_CONTENT);
    UserDefaults::get().reload();
    Settings::get().reload();
    server_.emplace();
    server_->tellSettings();
    playOn(&device_, &*server_);
    application_.applicationDidFinishLaunching();
    playUntil([] { return director().getRunningScene() != nullptr; }, "the first scene");
}

Game::~Game() {
    if (!device_.errors.empty()) Game::reportFailure(device_.errors.front());
    MyTools::GetInstance()->sc_nowServer = MyTools::kNoServer;  // a closed connection isn't to be opened again
    GameNetDelegate::sharedDelegate()->disconnect();
    director().end();
    MyTools::GetInstance()->delSingles();
    destroyAllSingletons();
    destroyDirector();
    FrameCache::get().removeAll();
    TextureCache::get().removeAll();
    Files::get().reset();
}

void Game::showEmptyScene() {
    director().replaceScene(Scene::create());
    frames();
}

std::string Game::addContentFolder() {
    const std::string folder = device_.folder + "bench/";
    std::filesystem::create_directories(folder);
    auto paths = Files::get().getSearchPaths();
    paths.insert(paths.begin(), folder);
    Files::get().setSearchPaths(paths);
    return folder;
}

TableView* Game::firstList() {
    for (Node* node : sight::shown())
        if (auto* list = dynamic_cast<TableView*>(node)) return list;
    std::abort();
}

int Game::rowsInView() {
    TableView* list = firstList();
    const float rowHeight = list->getContainer()->getContentSize().height / static_cast<float>(list->getCellCount());
    return static_cast<int>(std::ceil(list->getViewSize().height / rowHeight)) + 1;
}

void Game::reportFailure(const std::string& line) {
    if (!state_.error_occurred()) state_.SkipWithError(line.c_str());
}
