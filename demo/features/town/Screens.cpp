#include "demo/play/Screens.h"

#include "Classes/commands/RoomPresence.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/town/maps/PublicSceneClueBoard.h"
#include "Classes/town/maps/PublicSceneEventBoard.h"
#include "demo/play/Playtester.h"

namespace {

const Steps toChooser = "tap mainUI_publicBTN; see PublicSceneEntry";

// A player arrives anywhere on a map; this one is put beside the treasure at the fountain.
void toFountain(Playtester& tester) {
    toChooser(tester);
    Steps("tap community_mapLibrary; see 书香广场(1线); wait 0.6")(tester);
    const auto* room = RoomPresence::getRoom();
    if (!room) return;
    room->getPlayer1()->setFinalRecordTiledPoint({12, 11});
    room->getPlayer1()->snapToRecordedTile();
    room->getPlayer1()->refreshZOrder();
}

void openClues(Playtester& tester) {
    toChooser(tester);
    PublicSceneClueBoard::open();
}

const Screens screens{
    {"town", toChooser},
    {"town-map", toFountain, "tap homeUI_zhijiemian"},
    {"town-lines", "open town-map; tap 换线", "tap outside; tap homeUI_zhijiemian"},
    {"town-clues", openClues, "tap outside; tap community_back"},
    {"town-event", [] { PublicSceneEventBoard::open(); }, "tap 320,170"},
    {"town-tips", "tap mainUI_publicBTN; tap community_help", "tap outside; tap community_back"},
};

}  // namespace
