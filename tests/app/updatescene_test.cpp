// The update as a player sees it: between logo and login.
#include "Classes/app/update/CHotUpdate.h"
#include "Classes/app/update/CPanelProgress.h"
#include "Classes/app/update/CPanelRecoverTip.h"
#include "Classes/app/update/DownloadScene.h"
#include "Classes/app/update/UpdateFolder.h"
#include "Classes/app/update/versionManager.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/net/login/LoginScene.h"
#include "Classes/ui/commonSetting.h"
#include "Classes/ui/panels/CPanelManager.h"
#include "demo/server/UpdateServer.h"
#include "engine/base/Values.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/script/ScriptEngine.h"
#include "tests/fixtures/Stage.h"

namespace {

class UpdateStage : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        Settings::get().set("update.address", updates.getAddress());
    }

    template <class Panel>
    static Panel* panel(const char* name) {
        return dynamic_cast<Panel*>(CPanelManager::getInstancePtr()->get(name));
    }
    static CPanelProgress* progress() { return panel<CPanelProgress>("PanelProgress"); }
    static bool atLogin() { return LoginScene::getLoginScene(); }

    UpdateServer updates;
};

struct Shape {
    const char* name;
    int width, height;
};
constexpr Shape kShapes[] = {{"9x16", 640, 1136}, {"3x4", 768, 1024}, {"tall", 540, 1170}};

}  // namespace

TEST_F(UpdateStage, ShowsItsProgressOnAllShapes) {
    int version = 0;
    for (auto [name, width, height] : kShapes) {
        std::string next = "1.0." + std::to_string(++version), file = next + ".zpk";
        UpdateServer::Answer stuck{.body = std::string(600'000, 'x'), .stallAfter = 240'000};
        updates.offer(next, file, stuck);
        view().resize(width, height);
        if (version > 1) director().replaceScene(DownloadScene::scene());
        ASSERT_TRUE(playUntil([] { return progress() && progress()->getPercent() == 40; }));
        frames(2);
        savePicture(std::string("update_") + name);

        updates.serve("/" + file, UpdateServer::Answer{.body = stuck.body});
        director().replaceScene(DownloadScene::scene());  // begins again, where it got stuck
        ASSERT_TRUE(playUntil(atLogin));
        EXPECT_FALSE(progress());
        EXPECT_EQ(CHotUpdate::getInstancePtr()->getLocalVersion(), next);

        auto* panels = CPanelManager::getInstancePtr();
        auto* question =
            dynamic_cast<CPanelRecoverTip*>(panels->getOrCreateFromFile("PanelRecoverTip", "recoverTip.ccbi"));
        question->setTotalSize(12.5f);
        director().getRunningScene()->addChild(question, 999'999);
        frames(2);
        savePicture(std::string("recover_") + name);
        tap(question->getUsefulControl(1003));
        EXPECT_FALSE(panels->get("PanelRecoverTip"));
    }
}

// A server in trouble holds the player up, and lets them go on once it is well.
TEST_F(UpdateStage, OffersToTryAgain) {
    updates.serve("/version.txt", HttpServer::Answer{.status = 503});
    ASSERT_TRUE(playUntil([] { return commonSetting::getCommonSetting(); }));
    EXPECT_FALSE(atLogin());
    updates.serve("/version.txt", HttpServer::Answer{.body = "1.0.0"});
    play(0.5f);
    savePicture("update_failed");
    tap(descendant(commonSetting::getCommonSetting(), {16315, 110, 1, 111}));
    EXPECT_TRUE(playUntil(atLogin));
}

TEST_F(UpdateStage, ScriptsMaySkipIt) {
    ScriptEngine::get().runString("smgr.showModule = function() end");
    ASSERT_TRUE(playUntil([] { return director().getRunningScene()->getTag() == DownloadScene::kSceneTag; }));
    play(1);
    EXPECT_FALSE(atLogin());
    GameEventListener::getInstance()->dispatcherEvent("UPDATE_CHECK", String::create("1"));
    EXPECT_TRUE(playUntil(atLogin));
    EXPECT_TRUE(updates.requests().empty());
}

// Devices with this file choose where to log in.
TEST_F(UpdateStage, DevelopersChooseTheirServer) {
    updates.serve("/version.txt", HttpServer::Answer{.body = "1.0.0"});
    UpdateFolder::write("test.txt", "1");
    director().replaceScene(DownloadScene::scene());
    frames(2);
    savePicture("update_servers");
    auto* layer = director().getRunningScene()->getChildren().front().get();
    tap(descendant(layer, {1, 5}));
    EXPECT_EQ(me()->sc_nowServerIndex, 5);
    EXPECT_TRUE(playUntil(atLogin));
}

// A new native library works from the next start on. Who doesn't want to end the game goes on without it.
TEST_F(UpdateStage, ALibraryAsksForANewStart) {
    updates.offer("1.0.1", "map.framework.zip", "library");
    ASSERT_TRUE(playUntil([] { return commonSetting::getCommonSetting(); }));
    play(1);
    EXPECT_FALSE(atLogin());
    tap({20, 300});
    EXPECT_TRUE(playUntil(atLogin));
}

TEST_F(UpdateStage, RunsOverAnyScene) {
    updates.offer("1.0.1", "a.txt", "news");
    show(Node::create());
    versionManager::getInstance()->checkHotUpdate();
    ASSERT_TRUE(playUntil(atLogin));
    EXPECT_EQ(Files::get().getFileContent("a.txt"), "news");
}
