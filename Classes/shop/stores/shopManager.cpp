#include "Classes/shop/stores/shopManager.h"

#include "Classes/shop/stores/Shops.h"

namespace {

template <class Shop>
virtualShop* openAlone() {
    shopManager::removeAllShopUI();
    return Shop::open();
}

virtualShop* selling(virtualShop* shop, int type) {
    if (shop) shop->setShopBuyType(type);
    return shop;
}

}  // namespace

virtualShop* shopManager::createShopClothesLayer() { return openAlone<ShopClothes>(); }
virtualShop* shopManager::createShopAreanLayer() { return openAlone<ShopArean>(); }
virtualShop* shopManager::createShopFurnitureLayer() { return openAlone<ShopFurniture>(); }
virtualShop* shopManager::createShopCpLayer() { return openAlone<ShopCp>(); }
virtualShop* shopManager::createShopWaBaoLayer() { return openAlone<ShopWaBao>(); }

virtualShop* shopManager::getShopClothesLayer() { return ShopClothes::find(); }
virtualShop* shopManager::getShopAreanLayer() { return ShopArean::find(); }
virtualShop* shopManager::getShopFurnitureLayer() { return ShopFurniture::find(); }
virtualShop* shopManager::getShopCpLayer() { return ShopCp::find(); }
virtualShop* shopManager::getShopWaBaoLayer() { return ShopWaBao::find(); }

void shopManager::removeAllShopUI() {
    ShopClothes::closeIfOpen();
    ShopArean::closeIfOpen();
    ShopFurniture::closeIfOpen();
    ShopCp::closeIfOpen();
}

virtualShop* shopManager::createWithShopType(int type) {
    switch (type) {
        case SHOP_CLOTHES:
        case SHOP_CLOTHES_EXCHANGE: return selling(createShopClothesLayer(), type);
        case SHOP_FURNITURE:
        case SHOP_FURNITURE_EXCHANGE: return selling(createShopFurnitureLayer(), type);
        case SHOP_ARENA: return createShopAreanLayer();
        case SHOP_COUPLE: return createShopCpLayer();
        default: return nullptr;
    }
}

virtualShop* shopManager::getShopLayerWithType(int type) {
    switch (type) {
        case SHOP_CLOTHES:
        case SHOP_CLOTHES_EXCHANGE: return getShopClothesLayer();
        case SHOP_FURNITURE:
        case SHOP_FURNITURE_EXCHANGE: return getShopFurnitureLayer();
        case SHOP_ARENA: return getShopAreanLayer();
        case SHOP_COUPLE: return getShopCpLayer();
        default: return nullptr;
    }
}

virtualShop* shopManager::getRunningShopLayer() {
    for (int type : {SHOP_CLOTHES, SHOP_ARENA, SHOP_FURNITURE, SHOP_COUPLE})
        if (virtualShop* shop = getShopLayerWithType(type)) return shop;
    return getShopWaBaoLayer();
}

void shopManager::jumpWithItemIdAndShopType(int itemId, int type) {
    if (virtualShop* shop = type == SHOP_DIG ? createShopWaBaoLayer() : createWithShopType(type))
        shop->selectGoodsById(itemId);
}
