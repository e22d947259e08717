#include "Classes/shop/stores/shopManager.h"
#include "Classes/shop/stores/virtualShop.h"
#include "engine/script/Binder.h"

namespace {

// Scripts know a shop as a plain layer.
template <auto shop, class... Args>
Layer* asLayer(shopManager&, Args... args) {
    return shop(args...);
}

}  // namespace

BIND(shop) {
    module.type<shopManager>("shopManager", sealedBase<Object>)
        .function<&shopManager::getInstance>("getInstance")
        .method<&asLayer<&shopManager::createWithShopType, int>>("createWithShopType")
        .method<&asLayer<&shopManager::getShopLayerWithType, int>>("getShopLayerWithType")
        .method<&asLayer<&shopManager::getRunningShopLayer>>("getRunningShopLayer")
        .method<&asLayer<&shopManager::getShopClothesLayer>>("getShopClothesLayer")
        .method<&asLayer<&shopManager::getShopAreanLayer>>("getShopAreanLayer")
        .method<&asLayer<&shopManager::getShopFurnitureLayer>>("getShopFurnitureLayer")
        .method<&asLayer<&shopManager::getShopCpLayer>>("getShopCpLayer")
        .method<&asLayer<&shopManager::getShopWaBaoLayer>>("getShopWaBaoLayer")
        .method<&asLayer<&shopManager::createShopClothesLayer>>("createShopClothesLayer")
        .method<&asLayer<&shopManager::createShopAreanLayer>>("createShopAreanLayer")
        .method<&asLayer<&shopManager::createShopFurnitureLayer>>("createShopFurnitureLayer")
        .method<&asLayer<&shopManager::createShopCpLayer>>("createShopCpLayer")
        .method<&asLayer<&shopManager::createShopWaBaoLayer>>("createShopWaBaoLayer")
        .method<[](shopManager& shops, int itemId, int type) { shops.jumpWithItemIdAndShopType(itemId, type); }>(
            "jumpWithItemIdAndShopType")
        .method<[](shopManager& shops) { shops.removeAllShopUI(); }>("removeAllShopUI");
}
