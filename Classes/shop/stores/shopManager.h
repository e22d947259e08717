#pragma once

enum SHOP_TYPE : int { SHOP_FURNITURE = 1, SHOP_CLOTHES = 2, SHOP_ARENA = 6, SHOP_COUPLE = 10 };

class shopManager {
public:
    static shopManager* getInstance();

    void createWithShopType(int type);
    void createShopAreanLayer() { createWithShopType(SHOP_ARENA); }
    void createShopWaBaoLayer();
    void jumpWithItemIdAndShopType(int itemId, int type);
};
