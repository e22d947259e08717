// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/room/HelloWorld.h"
#include "Classes/room/baseGroundItem.h"
#include "Classes/room/virtualHelloWorld.h"

Point baseGroundItem::getPositionWithTiledPoint(Point) {
    PENDING();
    return {};
}

Scene* EXTestZoomControllerLayer::scene() {
    PENDING();
    return nullptr;
}
void EXTestZoomControllerLayer::enterRoom(int, int, const std::string&, int, int, int) { PENDING(); }
void EXTestZoomControllerLayer::enterTingYuan(int) { PENDING(); }
void EXTestZoomControllerLayer::enterPublicScene(int) { PENDING(); }
void EXTestZoomControllerLayer::enterNPCRoom(int) { PENDING(); }
void EXTestZoomControllerLayer::initData(int) { PENDING(); }
void EXTestZoomControllerLayer::popupGiveSomeFurnitureTip() { PENDING(); }

void HelloWorld::refreshRoom() { PENDING(); }

void virtualHelloWorld::initNewPlayer(int, int, int, const std::vector<int>&, const std::vector<int>&,
                                      const std::vector<int>&, const std::string&, int, int) {
    PENDING();
}
void virtualHelloWorld::deletePlayer(int) { PENDING(); }
