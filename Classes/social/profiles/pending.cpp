// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/LoginSteps.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/social/profiles/playerInfoDat.h"
#include "Classes/social/profiles/playerinfoNew.h"
#include "Classes/social/profiles/playerinfoNewother.h"
#include "Classes/social/profiles/titleManager.h"

static const AtLogout freeTitleManager(LogoutStep::titleManager, &titleManager::destoryInstance);
static const AfterLogin fetch(LoginStep::titleManager, [] { titleManager::getInstance()->getExistTitleFromServer(0); });

void playerInfoDat::createPlayerInfoLayerByUseId(int, int) { PENDING(); }
void playerInfoDat::refreshGiveFlowerShow() { PENDING(); }

playerinfoNew* playerinfoNew::create(int) {
    PENDING();
    return nullptr;
}
void playerinfoNew::modifyGreen(const std::string&) { PENDING(); }
void playerinfoNew::modifyBirthday(int) { PENDING(); }
void playerinfoNew::modifyTitle(int) { PENDING(); }
void playerinfoNew::modifynickname(const std::string&) { PENDING(); }

playerinfoNewother* playerinfoNewother::create(int, _strPlayerInfo*) {
    PENDING();
    return nullptr;
}
void playerinfoNewother::refreshBlackShow() { PENDING(); }

titleManager* titleManager::getInstance() {
    static titleManager instance;
    return &instance;
}
void titleManager::destoryInstance() { PENDING(); }
std::string titleManager::getTitlePicture(int) const {
    PENDING();
    return {};
}
bool titleManager::isTitleSpriteExist(int) const {
    PENDING();
    return false;
}
void titleManager::getExistTitleFromServer(int) { PENDING(); }
void titleManager::addNewExistTitle(int, int) { PENDING(); }
void titleManager::setGotTitleFlag() { PENDING(); }
void titleManager::mainSceneShowNewTitile() { PENDING(); }
void playerInfoDat::showPlayerInfoByUserId(int) { PENDING(); }
void playerInfoDat::showPlayerInfoByUserNick(const std::string&) { PENDING(); }
