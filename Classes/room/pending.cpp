// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/room/virtualHelloWorld.h"

void virtualHelloWorld::initPlayerData() { PENDING(); }
void virtualHelloWorld::refreshAllPlayer() { PENDING(); }
void virtualHelloWorld::initNewPlayer(int, int, int, const std::vector<int>&, const std::vector<int>&,
                                      const std::vector<int>&, const std::string&, int, int) {
    PENDING();
}
void virtualHelloWorld::deletePlayer(int) { PENDING(); }
void virtualHelloWorld::createSelf() { PENDING(); }
void virtualHelloWorld::createHouseKeeper() { PENDING(); }
virtualPlayer* virtualHelloWorld::onlyCreatePlayer() {
    PENDING();
    return {};
}
virtualPlayer* virtualHelloWorld::createPlayer(int, const std::string&, int, int, Point, bool, const std::vector<int>&,
                                               const std::vector<int>&, const std::vector<int>&) {
    PENDING();
    return {};
}
virtualPlayer* virtualHelloWorld::createOtherPlayerWithId(int) {
    PENDING();
    return {};
}
virtualPlayer* virtualHelloWorld::getPlayer(int) {
    PENDING();
    return {};
}
bool virtualHelloWorld::judgePlayerVisible(virtualPlayer*) {
    PENDING();
    return {};
}
bool virtualHelloWorld::checkIsWalkable(Point) {
    PENDING();
    return {};
}
bool virtualHelloWorld::compareIsMovePath(virtualPlayer*, Point) {
    PENDING();
    return {};
}
Point virtualHelloWorld::getRandomCanPlaceTiledPoint() {
    PENDING();
    return {};
}
Point virtualHelloWorld::getNearest0CanPlaceTiledPoint() {
    PENDING();
    return {};
}
