#include "demo/play/Screens.h"

#include "Classes/arena/AreanHelloWorld.h"
#include "Classes/arena/AreanPlayer.h"
#include "Classes/room/EXTestZoomControllerLayer.h"
#include "demo/features/arena/Opponents.h"
#include "demo/play/Playtester.h"
#include "engine/base/Format.h"

void tapOpponent(Playtester& tester, int userId) {
    auto* room = AreanHelloWorld::getAreanHelloWorld();
    auto* opponent = room ? dynamic_cast<AreanPlayer*>(room->getPlayer(userId)) : nullptr;
    if (!opponent) return tester.fail(format("%d is not in the arena", userId));
    // Those who have wandered in front of it would take the tap.
    const Point corner(10, 2);
    for (const auto& avatar : room->getOtherPlayerArr()->all<AreanPlayer>()) {
        avatar->stopAI();
        avatar->stopAllActions();
        avatar->playAnimationHuXi();
        if (avatar != opponent && avatar->getTiledPoint().x - avatar->getTiledPoint().y < 2) continue;
        avatar->recordPlace(avatar == opponent ? corner : Point(2, 9));
        avatar->setFinalRecordTiledPoint(avatar == opponent ? corner : Point(2, 9));
        avatar->snapToRecordedTile();
    }
    static_cast<EXTestZoomControllerLayer*>(room->getParent())->cameraFollowTargetPoint(corner, 0.1f, 1);
    tester.play(0.5f);
    tester.tap(opponent->toWorld(opponent->getAnchorInPoints() + Point(0, 70)));
    tester.play(0.6f);
}

namespace {

constexpr const char* kIntoTheRoom =
    "tap mainUI_leftOutBG; tap mainUI_arenaIcon; tap 开始挑战; see AreanHelloWorld; wait 1.5";

void offerDuel(Playtester& tester) {
    const Steps enter(kIntoTheRoom);
    enter(tester);
    tapOpponent(tester, 20'003);
}

void playDuel(Playtester& tester) {
    offerDuel(tester);
    Steps("tap arena_huanzhuangtiaozhan; tap plotUI_ok; see showArenaPKScene")(tester);
}

const Screens screens{
    {"arena", "tap mainUI_leftOutBG; tap mainUI_arenaIcon"},
    {.name = "arena-room", .open = kIntoTheRoom, .stays = true},
    {.name = "arena-opponent", .open = offerDuel, .stays = true},
    {.name = "arena-duel", .open = playDuel, .stays = true},
    {"rankings", "tap mainUI_leftOutBG; tap mainUI_rankIcon"},
    {"skills", "tap mainUI_leftOutBG; tap mainUI_skillIcon"},
};

}  // namespace
