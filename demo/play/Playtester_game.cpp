// What takes knowledge of the game: the way in, toasts, and what it looks like while it waits.
#include "Classes/core/player/MyTools.h"
#include "Classes/hub/MainScene.h"
#include "Classes/login/LoginScene.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/netLoadingLayer.h"
#include "Classes/ui/LoadingLayer.h"
#include "Classes/ui/tipS.h"
#include "demo/play/Playtester.h"
#include "demo/play/Screens.h"
#include "demo/play/Sight.h"
#include "demo/server/DemoServer.h"
#include "demo/server/PlayerState.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"

namespace {

bool isLoading() { return sceneChild<LoadingLayer>(LoadingLayer::kTag) || netLoadingLayer::getNetLoadingLayer(); }

std::vector<Point> placesOfControls() {
    std::vector<Point> places;
    for (const Node* control : sight::controls()) places.push_back(control->getWorldBoundingBox().origin);
    return places;
}

}  // namespace

void Playtester::noteToast() {
    const Scene* scene = director().getRunningScene();
    if (!scene) return;
    for (const auto& child : scene->getChildren()) {
        if (child->getId() <= toastId_) continue;
        if (!dynamic_cast<tipS*>(child.get()) && !dynamic_cast<tipsEx*>(child.get())) continue;
        toastId_ = child->getId();
        toast_ = sight::texts(child);
    }
}

void Playtester::settle() {
    constexpr int kCalm = 6, kRestless = 60;  // frames; some controls never stand still
    int quiet = 0, still = 0;
    std::size_t requests = 0;
    unsigned scene = 0;
    std::vector<Point> places;
    playUntil(
        [&] {
            const Scene* running = director().getRunningScene();
            unsigned sceneNow = running ? running->getId() : 0;
            std::size_t requestsNow = server_ ? server_->requestCount() : 0;
            bool busy = std::exchange(scene, sceneNow) != sceneNow;
            busy |= std::exchange(requests, requestsNow) != requestsNow;
            quiet = busy || isLoading() ? 0 : quiet + 1;
            auto before = std::exchange(places, placesOfControls());
            still = places == before ? still + 1 : 0;
            return quiet >= kCalm && (still >= kCalm || quiet >= kRestless);
        },
        "the game to settle");
}

void Playtester::playAs(const std::string& player) {
    if (!server_) return fail("named players need the demo server, and it doesn't run");
    if (!server_->setPlayer(player)) return fail("the demo server has no player \"" + player + "\"");
    playerChosen_ = true;
}

void Playtester::enterGame() {
    if (!server_) return fail("there is no demo server to enter");
    if (me().sc_nowServer == MyTools::kInGame) {
        runScript("smgr:showScene('Main')");
        return settle();
    }
    constexpr int kAccountLogin = 1;
    int logins = server_->received(kAccountLogin);
    me().sc_nowServerIndex = MyTools::kLiveEnvironment;
    director().replaceScene(Scene::create());  // a login that is there already wouldn't begin anew
    frames();
    LoginScene::scene();
    if (!playUntil([&] { return server_->received(kAccountLogin) > logins; }, "the account's login")) return;
    settle();
    if (!server_->player()->userId) return;
    server().getOnlineInfo();
    if (playUntil([] { return MainScene::getMainScene() != nullptr; }, "the hub")) settle();
}

void Playtester::open(const std::string& screen) {
    const ScreenEntry* entry = Screens::find(screen);
    if (!entry) return fail("there is no screen \"" + screen + "\"");
    int failed = failures_;
    if (!playerChosen_ && !(server_ && server_->player()->userId)) playAs(entry->player);
    if (failures_ == failed) enterGame();
    if (failures_ == failed) entry->open(*this);
    if (failures_ == failed) settle();
}

void Playtester::runScript(const std::string& statements) {
    if (!ScriptEngine::get().runString(statements)) fail("a script failed: " + statements);
}
