// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/HomeScene/SeedManager.h"
#include "Classes/HomeScene/TingYuanManager.h"
#include "Classes/HomeScene/houseKeeperScene.h"
#include "Classes/HomeScene/popupDooryardLayer.h"
#include "Classes/HomeScene/popupHomeMessageBoard.h"
#include "Classes/HomeScene/popupInputHomeName.h"
#include "Classes/HomeScene/popupVisitHomeLayer.h"
#include "Classes/HomeScene/tingyuan_HelloWorldScene.h"
#include "Classes/HomeScene/uiLayer.h"

void houseKeeperScene::refreshTitleAndName() { PENDING(); }

popupDooryardLayer* popupDooryardLayer::create() {
    PENDING();
    return nullptr;
}
void popupDooryardLayer::addDooryardInfo(const HOMEINFO&) { PENDING(); }
void popupDooryardLayer::resetRoomName(int, const std::string&) { PENDING(); }
void popupDooryardLayer::refreshView() { PENDING(); }

void popupHomeMessageBoard::refreshView(const std::vector<int>&, const std::vector<std::string>&,
                                        const std::vector<int>&) {
    PENDING();
}
void popupHomeMessageBoard::refreshmbTableOneCell(int) { PENDING(); }

void popupInputHomeName::destoryLayer() { PENDING(); }

popupVisitHomeLayer* popupVisitHomeLayer::create() {
    PENDING();
    return nullptr;
}
popupVisitHomeLayer* popupVisitHomeLayer::getPopupVisitHomeLayer() {
    PENDING();
    return nullptr;
}
void popupVisitHomeLayer::addPopupVisitHomeLayer() { PENDING(); }
void popupVisitHomeLayer::refreshFriendHomeNum(const std::vector<int>&, const std::vector<int>&) { PENDING(); }
void popupVisitHomeLayer::refreshFTableOneCell(int) { PENDING(); }
void popupVisitHomeLayer::visitTargetRandomFriendRoom(int) { PENDING(); }

SeedManager* SeedManager::getInstance() {
    static SeedManager instance;
    return &instance;
}
void SeedManager::getCommonDataFromServer() { PENDING(); }

void tingyuan_HelloWorldScene::showReward(int, const std::vector<int>&, const std::vector<int>&, bool) { PENDING(); }

void StrTingYuanInfo::addSeedInfo(const StrSeedInfo&) { PENDING(); }
TingYuanManager* TingYuanManager::getInstance() {
    static TingYuanManager instance;
    return &instance;
}
void TingYuanManager::destoryInstance() { PENDING(); }
void TingYuanManager::addFriendsSeedsInfo(const StrTingYuanInfo&) { PENDING(); }
void TingYuanManager::removeFriendsSeedsInfo(int) { PENDING(); }
void TingYuanManager::setSeedInfo(const StrSeedInfo&, bool) { PENDING(); }
void TingYuanManager::resetSeedPlantTime(int) { PENDING(); }
void TingYuanManager::setPlantPotNum(int) { PENDING(); }
int TingYuanManager::getMatureSeedNum() const {
    PENDING();
    return 0;
}
void TingYuanManager::setTingYuanInfo(int, const std::vector<StrSeedInfo>&, bool) { PENDING(); }
bool TingYuanManager::getENTER_TINGYUAN() const {
    PENDING();
    return false;
}
void TingYuanManager::addWishMessage(int, const std::string&, int, bool) { PENDING(); }
void TingYuanManager::addWishMessageWithList(const std::vector<int>&, const std::vector<std::string>&,
                                             const std::vector<int>&, bool) {
    PENDING();
}

void uiLayer::refreshRoomName() { PENDING(); }
void uiLayer::refreshRoomPopularity(bool) { PENDING(); }
void uiLayer::saveFurnitureSuccess() { PENDING(); }
void uiLayer::beginPlace() { PENDING(); }
