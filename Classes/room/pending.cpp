// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/room/EXTestZoomControllerLayer.h"
#include "Classes/room/HelloWorld.h"
#include "Classes/room/baseGroundItem.h"
#include "Classes/room/groundItem.h"
#include "Classes/room/virtualHelloWorld.h"

Point baseGroundItem::getPositionWithTiledPoint(Point) {
    PENDING();
    return {};
}

Scene* EXTestZoomControllerLayer::scene() {
    PENDING();
    return nullptr;
}
void EXTestZoomControllerLayer::setCallBackIndex(int) { PENDING(); }
void EXTestZoomControllerLayer::enterRoom(int, int, const std::string&, int, int, int) { PENDING(); }
void EXTestZoomControllerLayer::enterTingYuan(int) { PENDING(); }
void EXTestZoomControllerLayer::enterPublicScene(int) { PENDING(); }
void EXTestZoomControllerLayer::enterNPCRoom(int) { PENDING(); }
void EXTestZoomControllerLayer::initData(int) { PENDING(); }
void EXTestZoomControllerLayer::popupGiveSomeFurnitureTip() { PENDING(); }

Array* groundItem::getDecoItemArr() const {
    PENDING();
    return nullptr;
}

void HelloWorld::refreshRoom() { PENDING(); }

Array* virtualHelloWorld::getFurnitureItemDetailArray() const {
    PENDING();
    return nullptr;
}
Array* virtualHelloWorld::getOtherPlayerArr() const {
    PENDING();
    return nullptr;
}
Layer* virtualHelloWorld::getWallItemsLayer() const {
    PENDING();
    return nullptr;
}
Layer* virtualHelloWorld::getCarpetLayer() const {
    PENDING();
    return nullptr;
}
Layer* virtualHelloWorld::getGroundItemsLayer() const {
    PENDING();
    return nullptr;
}
virtualPlayer* virtualHelloWorld::getPlayer1() const {
    PENDING();
    return nullptr;
}
virtualPlayer* virtualHelloWorld::getHouseKeeper() const {
    PENDING();
    return nullptr;
}
bool virtualHelloWorld::getModePlace() const {
    PENDING();
    return false;
}
void virtualHelloWorld::initNewPlayer(int, int, int, const std::vector<int>&, const std::vector<int>&,
                                      const std::vector<int>&, const std::string&, int, int) {
    PENDING();
}
void virtualHelloWorld::deletePlayer(int) { PENDING(); }
