// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/shop/ActivityManager.h"
#include "Classes/shop/CAchieveProxy.h"
#include "Classes/shop/CBuyProxy.h"
#include "Classes/shop/CHandBookBackProxy.h"
#include "Classes/shop/CHandBookProxy.h"
#include "Classes/shop/CPanelHandBookBack.h"
#include "Classes/shop/CShopEnterProxy.h"
#include "Classes/shop/ExchangeLayer.h"
#include "Classes/shop/FstPayActivity.h"
#include "Classes/shop/Gashapon.h"
#include "Classes/shop/PowerActivity.h"
#include "Classes/shop/ShopWaBao.h"
#include "Classes/shop/VIPManager.h"
#include "Classes/shop/shopManager.h"
#include "Classes/shop/shopXML.h"

ActivityManager* ActivityManager::getInstance() {
    static ActivityManager instance;
    return &instance;
}
bool ActivityManager::updateActivityRed() {
    PENDING();
    return false;
}

void CAchieveProxy::setProgressInfo(int) { PENDING(); }
void CAchieveProxy::autoOpen() { PENDING(); }
bool CAchieveProxy::hasRewradAchieve() const {
    PENDING();
    return false;
}

void CAchieveProxy::sendGetAchieveInfo() { PENDING(); }
bool CAchieveProxy::popAchieves() {
    PENDING();
    return false;
}

void CBuyProxy::openPanel(int) { PENDING(); }

void CHandBookBackProxy::openPanel(Node*) { PENDING(); }

void CHandBookProxy::sendGetHandBookInfo() { PENDING(); }
void CHandBookProxy::updataState() { PENDING(); }
void CHandBookProxy::autoOpen() { PENDING(); }
bool CHandBookProxy::hasRewardHandBook() const {
    PENDING();
    return false;
}

void CShopEnterProxy::openPanel() { PENDING(); }

ExchangeLayer* ExchangeLayer::getExchangeLayer() {
    PENDING();
    return nullptr;
}
void ExchangeLayer::createExchangeLayer(int) { PENDING(); }

FstPayActivity* FstPayActivity::create(int) {
    PENDING();
    return nullptr;
}

void ButtleGum::setLayerType(int, int) { PENDING(); }
Gashapon* Gashapon::getInstance() {
    static Gashapon instance;
    return &instance;
}
void Gashapon::destoryInstance() { PENDING(); }
std::vector<int> Gashapon::getGashaponsCommdata() const {
    PENDING();
    return {};
}
bool Gashapon::haveFreeRed() const {
    PENDING();
    return false;
}
void Gashapon::addButtleGumLayer() { PENDING(); }
ButtleGum* Gashapon::getButtleGumLayer() const {
    PENDING();
    return nullptr;
}
void Gashapon::addRewardVec(const std::vector<int>&, const std::vector<int>&) { PENDING(); }

PowerActivity* PowerActivity::create(int) {
    PENDING();
    return nullptr;
}
void PowerActivity::setPowerInfo(int, int, int) { PENDING(); }

shopManager* shopManager::getInstance() {
    static shopManager instance;
    return &instance;
}
void shopManager::createWithShopType(int) { PENDING(); }
void shopManager::jumpWithItemIdAndShopType(int, int) { PENDING(); }

ShopWaBao* ShopWaBao::create(int) {
    PENDING();
    return nullptr;
}
void ShopWaBao::setScrollViewByItemId(int) { PENDING(); }

shopXML* shopXML::getInstance() {
    static shopXML instance;
    return &instance;
}
void shopXML::destoryInstance() { PENDING(); }
void shopXML::sendKeyToServer() { PENDING(); }
void shopXML::refreshCurrencyShow() { PENDING(); }
void shopXML::showNowSelectItemNumber(int) { PENDING(); }

VIPManager* VIPManager::getInstance() {
    static VIPManager instance;
    return &instance;
}
void VIPManager::destoryInstance() { PENDING(); }
int VIPManager::getVIPLevel() const {
    PENDING();
    return 0;
}
int VIPManager::getVIPLevel(int) const {
    PENDING();
    return 0;
}
int VIPManager::getTotalDiamond() const {
    PENDING();
    return 0;
}
void VIPManager::setTotalDiamond(int) { PENDING(); }
void VIPManager::getCommonDataFromServer() { PENDING(); }
const PayInfo* VIPManager::getPayInfo(int) const {
    PENDING();
    return nullptr;
}
Layer* VIPManager::createVIPLayer(int) {
    PENDING();
    return nullptr;
}

void CPanelHandBookBack::selAchievePage() { PENDING(); }
