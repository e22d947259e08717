// What the avatars show in the town and in the story, here in the player's own room.
#include "demo/play/Screens.h"

#include "Classes/commands/RoomPresence.h"
#include "Classes/room/people/player.h"
#include "Classes/room/virtualHelloWorld.h"
#include "demo/play/Playtester.h"

namespace {

virtualHelloWorld* goHome(Playtester& tester) {
    tester.tap("mainUI_homeIcon");
    tester.playUntil([] { return RoomPresence::getRoom() != nullptr; }, "the room");
    tester.play(1.5f);
    virtualHelloWorld* room = RoomPresence::getRoom();
    if (!room) return nullptr;
    room->getPlayer1()->setFinalRecordTiledPoint({7, 4});
    room->getPlayer1()->snapToRecordedTile();
    room->getPlayer1()->refreshZOrder();
    return room;
}

void showBubbles(Playtester& tester) {
    const auto* room = goHome(tester);
    if (!room) return;
    room->getPlayer1()->showDialog("今天穿什么好呢？要不要换条裙子", 0);
    room->getHouseKeeper()->showButton("dianzan_pao.png");
}

void dig(Playtester& tester, int pointType) {
    constexpr int kPool = 1;
    if (const auto* room = goHome(tester)) {
        virtualPlayer* self = room->getPlayer1();
        self->sendDigCMDToServerSuccess(self->getUserID(), player::kDigAction, kPool, pointType, {300'001, 200'660},
                                        {3, 1});
    }
}

const Screens screens{
    {.name = "avatar-bubbles", .open = showBubbles, .stays = true},
    {.name = "avatar-dig", .open = [](Playtester& tester) { dig(tester, 0); }, .stays = true},
    {.name = "avatar-chest", .open = [](Playtester& tester) { dig(tester, player::kChestPoint); }, .stays = true},
};

}  // namespace
