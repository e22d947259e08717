#pragma once

#include <array>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"

enum SHOP_TYPE : int {
    SHOP_FURNITURE = 1,
    SHOP_CLOTHES = 2,
    SHOP_CLOTHES_EXCHANGE = 4,
    SHOP_FURNITURE_EXCHANGE = 5,
    SHOP_ARENA = 6,
    SHOP_COUPLE = 10,
    SHOP_DIG = 11,
    SHOP_NONE = 12,
};

struct _strShopOutputs {
    int ID = 0, Count = 0;
};
struct _strShopInPuts {
    int ID = 0, Count = 0, VIPLevel = 0, Discount = 0;
};
struct _strShopConditions {
    int ID = 0, Type = 0, Value = 0;
    std::string doc;  // shown while it is unmet
};

// One goods. Its first output is its item, its first input its price. Limits and discounts are the server's affair.
struct _strShopItem {
    int ID = 0, Shop = 0, Hot = 0;
    std::string Name, Descr;
    int DailyKey = 0, DailyMax = 0, DailyVipMax = 0;
    std::vector<_strShopOutputs> outputs;
    std::vector<_strShopInPuts> inputs;
    std::vector<_strShopConditions> conditions;

    int itemId() const { return outputs.empty() ? 0 : outputs.front().ID; }
    bool isForSale() const { return !outputs.empty() && !inputs.empty(); }
};

// All goods, from "table/shop.xml". Reading it also fills shopCpXML and ShopWaBaoXML.
class shopXML : public CSingleton<shopXML> {
public:
    shopXML() { readShopXML(); }
    ~shopXML();

    const std::map<int, const _strShopItem*>& getShopMap() const { return byId_; }
    const _strShopItem* getShopItemInfoById(int goodsId) const;
    int getItemIdByProductId(int goodsId) const;
    int getGoodIdByItemId(int itemId) const;  // the lowest; 0: none
    int getShopTypeByGoodId(int goodsId) const;
    bool isShopItemUnLocked(int goodsId) const;
    std::string getShopItemUnLockedDes(int goodsId) const;

    void sendKeyToServer() {}  // the server tells these values unasked

    // For an open shop, which follows the events.
    void refreshCurrencyShow();
    void showNowSelectItemNumber(int refresh);

private:
    void readShopXML();

    std::deque<_strShopItem> records_;  // also those whose id came again: the small tables still list them
    std::map<int, const _strShopItem*> byId_;
};

// The goods of one shop by tab and sex, in the order of the file. Empty until shopXML has been asked for.
class GoodsShelves {
public:
    using Shelf = std::vector<const _strShopItem*>;
    static constexpr unsigned kItemsTab = 0, kClothesTab = 1, kFurnitureTab = 2;

    void setCurSex(int sex) { sex_ = sex; }
    int getTypeCount() const { return static_cast<int>(types_.size()); }
    const Shelf* getItemMapByIndex(unsigned tab) const { return tab < types_.size() ? &types_[tab] : nullptr; }
    const _strShopItem* getShopItemById(unsigned tab, unsigned goodsId) const;
    int getProductIdByItemId(int itemId) const;  // −1: none

    // For the current sex.
    const Shelf& shownOn(unsigned tab) const;
    int getNumberOfCells(int tab) const { return static_cast<int>(shownOn(tab).size()); }
    const _strShopItem* getShopItemByIndex(unsigned tab, unsigned index) const;
    // By any of its outputs; −1: none. But for the clothes' tab it counts both sexes.
    int getIndexByItemId(unsigned tab, unsigned itemId) const;

protected:
    explicit GoodsShelves(int tabs) : types_(tabs) {}
    void file(const _strShopItem* goods, unsigned tab, int sex = -1);

private:
    std::vector<Shelf> types_;
    std::array<Shelf, 2> bySex_;
    int sex_ = 0;
};

class shopCpXML : public GoodsShelves, public CSingleton<shopCpXML> {
public:
    shopCpXML() : GoodsShelves(3) {}
    void readShopCpXML(const _strShopItem* goods);
};

class ShopWaBaoXML : public GoodsShelves, public CSingleton<ShopWaBaoXML> {
public:
    ShopWaBaoXML() : GoodsShelves(1) {}
    void readShopWaBaoXML(const _strShopItem* goods);
};
