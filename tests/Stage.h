#pragma once

#include "Classes/app/GameApplication.h"
#include "Classes/core/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "demo/server/DemoServer.h"
#include "demo/server/PlayerState.h"
#include "tests/Screen.h"

// The whole game as a player has it: the demo's scripts and content, and a server of its own.
//
//   TEST_F(Stage, AnOfferIsBoughtOnce) {
//       server.player()->money = 100;
//       login();
//       show(OfferList::create());
//       tap(row(0));
//       playUntil([] { return MyTools::GetInstance()->money == 50; });
//       EXPECT_EQ(server.received(1005), 1);
//   }
class Stage : public Screen {
protected:
    void SetUp() override;  // launches it; the logo is shown
    void TearDown() override;

    // Onto the online server, past all screens before the hub, as the player that `server` knows.
    void login();

    MyTools* me() { return MyTools::GetInstance(); }

    DemoServer server;
    GameApplication game;
};

// The same with an empty scene to put things on.
class EmptyStage : public Stage {
protected:
    void SetUp() override;
    template <class T>
    T* add(T* node, Point position = {}) {
        node->setPosition(position);
        scene->addChild(node);
        return node;
    }
    Ref<Scene> scene;
};
