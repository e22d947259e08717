// The hub, played with the demo's scripts: what it shows, and where its buttons lead.
#include "Classes/fitting/MainScene.h"

#include "Classes/core/CommonUtils.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/core/commonDataManager.h"
#include "Classes/mission/DailyMissionManager.h"
#include "Classes/ui/CEffectMenu.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Settings.h"
#include "tests/Stage.h"

namespace {

constexpr int kHair = 200'005, kGown = 201'668, kShoes = 200'662;

class Hub : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        auto player = server.player();
        for (int cloth : {kHair, kGown, kShoes}) player->give(static_cast<uint32_t>(cloth), 1);
        player->sex = 1;
        player->clothes = {{11, kHair, 1}, {12, kGown, 1}, {13, kShoes, 1}};
    }
    void enter() {
        login();
        ASSERT_TRUE(playUntil([] { return sceneChild({MainScene::kTag, 101}); })) << device.log;
        play(0.5f);
    }
    static MainScene* hub() { return MainScene::getMainScene(); }
};

}  // namespace

TEST_F(Hub, ShowsThePlayerOnEveryScreen) {
    enter();
    for (auto [name, size] : {std::pair("9-16", Size(640, 1136)), {"3-4", {768, 1024}}, {"tall", {540, 1170}}}) {
        view().resize(static_cast<int>(size.width), static_cast<int>(size.height));
        director().replaceScene(MainScene::scene(0));
        play(2.5f);
        savePicture(std::string("hub-") + name);
    }
}

// Every button leads somewhere or tells why not.
TEST_F(Hub, ItsButtonsAnswer) {
    enter();
    int taps = 0;
    for (const auto& menu : hub()->getChildren())
        if (dynamic_cast<CEffectMenu*>(menu.get()))
            for (const auto& item : menu->getChildren()) {
                if (!item->isShown()) continue;
                tap(item);
                EXPECT_GT(director().getRunningScene()->getChildrenCount(), 1) << taps;
                ++taps;
                while (director().getRunningScene()->getChildrenCount() > 1)
                    director().getRunningScene()->getChildren().back()->removeFromParent();
                frames();
            }
    EXPECT_EQ(taps, 11);
}
