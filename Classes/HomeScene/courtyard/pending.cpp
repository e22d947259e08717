// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/HomeScene/courtyard/SeedManager.h"
#include "Classes/HomeScene/courtyard/TingYuanManager.h"
#include "Classes/HomeScene/courtyard/tingyuan_HelloWorldScene.h"
#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"

static const AtLogout freeTingYuanManager(LogoutStep::TingYuanManager, &TingYuanManager::destoryInstance);
static const AfterLogin fetch(LoginStep::SeedManager, [] { SeedManager::getInstance()->getCommonDataFromServer(); });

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

void TingYuanManager::initTingYuanRoomData() { PENDING(); }
int TingYuanManager::getTingYuanOwnerUserId() const {
    PENDING();
    return 0;
}

tingyuan_HelloWorldScene* tingyuan_HelloWorldScene::create() {
    PENDING();
    return nullptr;
}
