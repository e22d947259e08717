#include "demo/play/Screens.h"

#include "Classes/shop/stores/ExchangeLayer.h"
#include "Classes/shop/stores/shopManager.h"

namespace {

constexpr int kCoupons = 15'000;
constexpr const char* kBack = "tap iconUI_backStepIcon";

const Screens screens{
    {"store-clothes", [] { shopManager::createShopClothesLayer(); }, kBack},
    {"store-furniture", [] { shopManager::createShopFurnitureLayer(); }, kBack},
    {"store-arena", [] { shopManager::createShopAreanLayer(); }, kBack},
    {"store-couple", [] { shopManager::createShopCpLayer(); }, kBack},
    {"store-dig", [] { shopManager::createShopWaBaoLayer(); }, kBack},
    {"store-clothes-coupons", [] { shopManager::createWithShopType(SHOP_CLOTHES_EXCHANGE); }, kBack},
    {"store-exchange", [] { ExchangeLayer::createExchangeLayer(kCoupons); }, "tap outside"},
};

}  // namespace
