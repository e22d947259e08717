#include "Classes/shop/stores/shopManager.h"
#include "Classes/shop/stores/virtualShop.h"
#include "engine/script/Binder.h"

namespace {

// Scripts know a shop as a plain layer.
template <auto shop, class... Args>
Layer* asLayer(Args... args) {
    return shop(args...);
}

}  // namespace

BIND(shop) {
    module.type<shopManager>("shopManager", sealedBase<Object>)
        .function<&asLayer<&shopManager::createWithShopType, int>>("createWithShopType")
        .function<&asLayer<&shopManager::getShopLayerWithType, int>>("getShopLayerWithType")
        .function<&asLayer<&shopManager::getRunningShopLayer>>("getRunningShopLayer")
        .function<&asLayer<&shopManager::getShopClothesLayer>>("getShopClothesLayer")
        .function<&asLayer<&shopManager::getShopAreanLayer>>("getShopAreanLayer")
        .function<&asLayer<&shopManager::getShopFurnitureLayer>>("getShopFurnitureLayer")
        .function<&asLayer<&shopManager::getShopCpLayer>>("getShopCpLayer")
        .function<&asLayer<&shopManager::getShopWaBaoLayer>>("getShopWaBaoLayer")
        .function<&asLayer<&shopManager::createShopClothesLayer>>("createShopClothesLayer")
        .function<&asLayer<&shopManager::createShopAreanLayer>>("createShopAreanLayer")
        .function<&asLayer<&shopManager::createShopFurnitureLayer>>("createShopFurnitureLayer")
        .function<&asLayer<&shopManager::createShopCpLayer>>("createShopCpLayer")
        .function<&asLayer<&shopManager::createShopWaBaoLayer>>("createShopWaBaoLayer")
        .function<&shopManager::jumpWithItemIdAndShopType>("jumpWithItemIdAndShopType")
        .function<&shopManager::removeAllShopUI>("removeAllShopUI");
}
