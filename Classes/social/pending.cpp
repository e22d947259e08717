// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/CChatProxy.h"
#include "Classes/social/CPAddSign.h"
#include "Classes/social/CPFind.h"
#include "Classes/social/CPFriendsLayer.h"
#include "Classes/social/CPManager.h"
#include "Classes/social/CPanelChat.h"
#include "Classes/social/CPanelChatArea.h"
#include "Classes/social/EmailManager.h"
#include "Classes/social/FriendsLayer.h"
#include "Classes/social/playerInfoDat.h"
#include "Classes/social/playerinfoNew.h"
#include "Classes/social/playerinfoNewother.h"
#include "Classes/social/titleManager.h"

void CChatProxy::refreshPanel() { PENDING(); }
void CChatProxy::setHasNewWorld(bool) { PENDING(); }
void CChatProxy::setHasNewPrivate(bool) { PENDING(); }
void CChatProxy::setCurrentChanel(int) { PENDING(); }
bool CChatProxy::getHasNewPrivate() const {
    PENDING();
    return false;
}
int CChatProxy::showPaoPao(int, const std::string&) {
    PENDING();
    return 0;
}
void CChatProxy::playAnimation(const chatInfo&) { PENDING(); }
void CChatProxy::setPlayerInfo(const _strPlayerInfo*) { PENDING(); }

void CPAddSign::saveAndExit() { PENDING(); }

void CPanelChat::reflashChatItem() { PENDING(); }
void CPanelChat::createModel(const _strPlayerInfo*) { PENDING(); }

void CPanelChatArea::reflashHorn() { PENDING(); }

CPFind* CPFind::create() {
    PENDING();
    return nullptr;
}
void CPFind::refreshHopeCD() { PENDING(); }
void CPFind::refreshLayer() { PENDING(); }

CPFriendsLayer* CPFriendsLayer::create() {
    PENDING();
    return nullptr;
}

std::vector<int> CPManager::getCommonDataKeys() const {
    PENDING();
    return {};
}

void EmailManager::createMailLayer() { PENDING(); }
void EmailManager::showMailDetail(int) { PENDING(); }

int FriendsTableCell::getUserID() const {
    PENDING();
    return 0;
}
void FriendsTableCell::setSendPowerCooldownTime(int) { PENDING(); }
FriendsLayer* FriendsLayer::create(int) {
    PENDING();
    return nullptr;
}
void FriendsLayer::refreshNowTable() { PENDING(); }
void FriendsLayer::manageFriends() { PENDING(); }
void FriendsLayer::refreshRecommandIconSuccess(int, int) { PENDING(); }
TableView* FriendsLayer::getTable() const {
    PENDING();
    return nullptr;
}
bool FriendsLayer::bNeedOpen = false;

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
void titleManager::getExistTitleFromServer(int) { PENDING(); }
void titleManager::addNewExistTitle(int, int) { PENDING(); }
void titleManager::setGotTitleFlag() { PENDING(); }
void titleManager::mainSceneShowNewTitile() { PENDING(); }
