#include "demo/play/Screens.h"

#include "Classes/room/RoomStage.h"
#include "Classes/room/virtualHelloWorld.h"
#include "demo/play/Playtester.h"
#include "engine/scene/Scene.h"

namespace {

using namespace room_stage;

void goHome(Playtester& tester) {
    tester.tap("mainUI_homeIcon");
    tester.playUntil(
        [] {
            return sceneChild({kRootTag, kRoomTag}) && !sceneChild({kRootTag, kShieldTag});
        },
        "the opened room");
}

// The room's own part of it, without the home's display.
void decorate(Playtester& tester) {
    goHome(tester);
    auto* room = sceneChild<virtualHelloWorld>({kRootTag, kRoomTag});
    if (!room) return;
    room->setModePlace(true);
    room->removeCharacter(room->getPlayer1());
    room->removeAllGroundItemButton();
}

const Screens screens{
    {.name = "room", .open = goHome, .stays = true},
    {.name = "room-decorating", .open = decorate, .stays = true},
};

}  // namespace
