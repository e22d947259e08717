// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LogoutSteps.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "Classes/town/maps/PublicSceneEntry.h"
#include "Classes/town/maps/PublicSceneEventBoard.h"
#include "Classes/town/maps/popupSelectFBLine.h"

static const AtLogout freePublicMapManager(LogoutStep::PublicMapManager, &PublicMapManager::destoryInstance);

void popupSelectFBLine::refreshTable(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

PublicMapManager* PublicMapManager::getInstance() {
    static PublicMapManager instance;
    return &instance;
}
void PublicMapManager::destoryInstance() { PENDING(); }
int PublicMapManager::getTotleMapNumber() const {
    PENDING();
    return 0;
}
std::string PublicMapManager::getMapDes(int) const {
    PENDING();
    return {};
}
void PublicMapManager::cleanAllTodayDigPoint() { PENDING(); }
const DigPoint* PublicMapManager::refreshTodayDigPoint(int, int, bool, int) {
    PENDING();
    return nullptr;
}
std::vector<DigPoint> PublicMapManager::getCurrentMapTodayDigPoint() const {
    PENDING();
    return {};
}
const DigPoint* PublicMapManager::getMapDigPointInfo(int, int) const {
    PENDING();
    return nullptr;
}
bool PublicMapManager::checkIsNearDigPoint(Point) {
    PENDING();
    return false;
}
void PublicMapManager::checkDigDataFromServer() { PENDING(); }

PublicSceneEntry* PublicSceneEntry::create() {
    PENDING();
    return nullptr;
}
void PublicSceneEntry::checkToCreate() { PENDING(); }
void PublicSceneEntry::refreshUsersNum(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

PublicSceneEventBoard* PublicSceneEventBoard::create() {
    PENDING();
    return nullptr;
}
