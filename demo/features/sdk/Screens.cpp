#include "demo/play/Screens.h"

#include "Classes/sdk/kit/SampleScene.h"
#include "demo/server/PublisherServer.h"
#include "engine/scene/Director.h"

namespace {

// An app starts the kit from Java.
void showKit() {
    static PublisherServer services;
    services.tellSettings();
    velthars::SDK::Init("");
    director().replaceScene(SampleScene::scene());
}

const Screens screens{
    {.name = "publisher-kit", .open = [] { showKit(); }, .stays = true},
};

}  // namespace
