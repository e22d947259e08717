// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/social/CChatProxy.h"
#include "Classes/social/CPAddSign.h"
#include "Classes/social/CPFind.h"
#include "Classes/social/CPFriendsLayer.h"
#include "Classes/social/CPManager.h"
#include "Classes/social/CPXml.h"
#include "Classes/social/CPanelChat.h"
#include "Classes/social/CPanelChatArea.h"
#include "Classes/social/EmailManager.h"
#include "Classes/social/FriendsLayer.h"
#include "Classes/social/playerInfoDat.h"
#include "Classes/social/playerinfoNew.h"
#include "Classes/social/playerinfoNewother.h"
#include "Classes/social/titleManager.h"

int CChatProxy::getCurrentChanel() const {
    PENDING();
    return 0;
}
int CChatProxy::getReturnChannel() const {
    PENDING();
    return 0;
}
void CChatProxy::addHistory(const chatInfo&, int) { PENDING(); }
void CChatProxy::addPrivateHistory(const chatInfo&) { PENDING(); }
int CChatProxy::showPaoPao(int, const std::string&) {
    PENDING();
    return 0;
}
void CChatProxy::setChatUserId(int) { PENDING(); }
bool CChatProxy::isShiedlUser(int) const {
    PENDING();
    return false;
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

CPManager* CPManager::getInstance() {
    static CPManager instance;
    return &instance;
}
void CPManager::destoryInstance() { PENDING(); }
void CPManager::setOtherPlayerCommonData(int, int) { PENDING(); }
void CPManager::setCpNick(const std::string&) { PENDING(); }
std::vector<int> CPManager::getCommonDataKeys() const {
    PENDING();
    return {};
}
std::vector<CP_FRIEND_INFO>& CPManager::getCpFriendInfo() {
    PENDING();
    static std::vector<CP_FRIEND_INFO> none;
    return none;
}
CP_FRIEND_INFO* CPManager::getCpFriendInfoById(int) {
    PENDING();
    return nullptr;
}
void CPManager::clearCpFriendInfos() { PENDING(); }
std::vector<REQ_CP_USERINFO>& CPManager::getReqUserList() {
    PENDING();
    static std::vector<REQ_CP_USERINFO> none;
    return none;
}
void CPManager::clearReqUserList(int) { PENDING(); }
void CPManager::setDealReqUser(const REQ_CP_USERINFO&) { PENDING(); }
void CPManager::setDismissUser(int) { PENDING(); }
void CPManager::removeCpLayer() { PENDING(); }
void CPManager::refreshCpButton(int) { PENDING(); }
void CPManager::showTips(int) { PENDING(); }
void CPManager::showCpLayer(int) { PENDING(); }

CPXml* CPXml::getInstance() {
    static CPXml instance;
    return &instance;
}
void CPXml::destoryInstance() { PENDING(); }
int CPXml::getImacyLevel() const {
    PENDING();
    return 0;
}

EmailManager* EmailManager::getInstance() {
    static EmailManager instance;
    return &instance;
}
void EmailManager::destoryInstance() { PENDING(); }
void EmailManager::getAllMailSimpleInfoFormServer() { PENDING(); }
int EmailManager::getTotalUnReadMailNum() const {
    PENDING();
    return 0;
}
void EmailManager::addNewMail(const MAIL_INFO&, bool) { PENDING(); }
void EmailManager::getAllMailSimpleInfoComplet() { PENDING(); }
void EmailManager::showMailDetail(int) { PENDING(); }
void EmailManager::setAttachemntReceivecd(const std::vector<int>&) { PENDING(); }
void EmailManager::deleteMailWithVec(const std::vector<int>&) { PENDING(); }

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

playerInfoDat* playerInfoDat::getInstance() {
    static playerInfoDat instance;
    return &instance;
}
bool playerInfoDat::hasPlayerInfoByUserId(int) const {
    PENDING();
    return false;
}
_strPlayerInfo* playerInfoDat::getPlayerInfoByUserId(int) const {
    PENDING();
    return nullptr;
}
void playerInfoDat::addPlayerInfo(const _strPlayerInfo*) { PENDING(); }
void playerInfoDat::createPlayerInfoLayerByUseId(int, int) { PENDING(); }
void playerInfoDat::addPlayerToSendFlawerList(int) { PENDING(); }
void playerInfoDat::refreshGiveFlowerShow() { PENDING(); }
void playerInfoDat::setTotalSendFlowerLimit(int) { PENDING(); }
void playerInfoDat::modifyGreen(const std::string&) { PENDING(); }
void playerInfoDat::modifyTitle(int) { PENDING(); }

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
