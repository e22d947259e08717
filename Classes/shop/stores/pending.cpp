// What this folder declares and nobody has built yet. Building a feature deletes its lines here.
#include "Classes/core/Pending.h"

#include "Classes/core/Hooks.h"
#include "Classes/core/LogoutSteps.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/shop/stores/ExchangeLayer.h"
#include "Classes/shop/stores/ShopWaBao.h"
#include "Classes/shop/stores/shopManager.h"
#include "Classes/shop/stores/shopXML.h"

static const AtLogout freeShopXML(LogoutStep::shopXML, &shopXML::destoryInstance);
static const OnCommonData refreshPrices(COMMON_DATA_SHOP, [] { shopXML::getInstance()->refreshCurrencyShow(); });
static const Hook showExchange(&Hooks::showExchangeShop, [](int shopId) {
    if (!ExchangeLayer::getExchangeLayer()) ExchangeLayer::createExchangeLayer(shopId);
});

ExchangeLayer* ExchangeLayer::getExchangeLayer() {
    PENDING();
    return nullptr;
}
void ExchangeLayer::createExchangeLayer(int) { PENDING(); }

shopManager* shopManager::getInstance() {
    static shopManager instance;
    return &instance;
}
void shopManager::createShopWaBaoLayer() { PENDING(); }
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
