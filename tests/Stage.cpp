#include "tests/Stage.h"

#include "engine/io/Settings.h"
#include "engine/scene/Layer.h"

void Stage::SetUp() {
    Screen::SetUp();
    Settings::get().reload();  // plates for missing pictures, as in the demo
    Settings::get().set("login.host", server.getHost());
    Settings::get().set("login.port", std::to_string(server.getPort()));
    ASSERT_TRUE(game.applicationDidFinishLaunching());
    frames();
}

void Stage::TearDown() {
    me()->sc_nowServer = 0;  // a closed connection isn't to be opened again
    GameNetDelegate::sharedDelegate()->disconnect();
    EXPECT_EQ(server.getComplaints(), "");
    director().end();
    me()->delSingles();
    MyTools::destoryInstance();
    Screen::TearDown();
}

void Stage::login() {
    int userId;
    {
        auto player = server.player();
        if (!player->userId) {
            player->userId = 10'001;
            player->nick = "Mira";
        }
        userId = static_cast<int>(player->userId);
    }
    auto* client = GameNetDelegate::sharedDelegate();
    ASSERT_TRUE(client->connectWithHost(server.getHost(), server.getPort()));
    ASSERT_TRUE(playUntil([&] { return client->isConnected(); }));
    me()->sc_session = Settings::get().text("login.session");
    client->CS_Enter_Srv(userId, me()->sc_session, 1);
    ASSERT_TRUE(playUntil([&] { return me()->sc_nowServer == 3; })) << device.log;
}

void EmptyStage::SetUp() {
    Stage::SetUp();
    scene = show(Scene::create());
    scene->addChild(ColorLayer::create({214, 226, 235, 255}));
}
