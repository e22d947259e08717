#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/shop/stores/shopXML.h"

class virtualShop;

// Every way into a shop. Types are those of SHOP_TYPE.
class shopManager : public Object, public CSingleton<shopManager> {
public:
    static virtualShop* createWithShopType(int type);  // null for the dig shop, too
    static void jumpWithItemIdAndShopType(int itemId, int type);

    // Each takes the place of the open shop.
    static virtualShop* createShopClothesLayer();
    static virtualShop* createShopAreanLayer();
    static virtualShop* createShopFurnitureLayer();
    static virtualShop* createShopCpLayer();
    static virtualShop* createShopWaBaoLayer();
    static void removeAllShopUI();  // but the dig shop

    static virtualShop* getShopClothesLayer();
    static virtualShop* getShopAreanLayer();
    static virtualShop* getShopFurnitureLayer();
    static virtualShop* getShopCpLayer();
    static virtualShop* getShopWaBaoLayer();
    static virtualShop* getShopLayerWithType(int type);
    static virtualShop* getRunningShopLayer();
};
