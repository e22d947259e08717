#include "demo/play/Screens.h"

#include "Classes/sdk/kit/SampleScene.h"
#include "demo/server/PublisherServer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace {

// An app starts the kit from Java.
void showKit() {
    static PublisherServer services;
    services.tellSettings();
    velthars::SDK::Init("");
    Scene* scene = SampleScene::scene();
    scene->addChild(ColorLayer::create({176, 106, 124, 255}), -1);  // its white words bring no ground
    director().replaceScene(scene);
}

const Screens screens{
    {.name = "publisher-kit", .open = [] { showKit(); }, .stays = true},
};

}  // namespace
