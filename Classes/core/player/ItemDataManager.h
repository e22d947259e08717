#pragma once

#include <map>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/Bag.h"

// An index of what the player owns, by item id, kept in step by MyTools. Copies that have no id from the server yet are
// one entry with a count.
class ItemDataManager : public Object, public CSingleton<ItemDataManager> {
public:
    void addItem(strMyToolItem item);
    void reduceItem(strMyToolItem item);  // by the size of its count, negative or not

    // For the bag: exactly one copy comes or goes, even when the server has renumbered copies since.
    void addOneCopy(strMyToolItem copy);
    void removeOneCopy(int itemId, int uid);

    void addFurniture(const strMyToolItem& item);
    void addCloth(const strMyToolItem& item);
    void addCommonItem(const strMyToolItem& item);
    void reduceFurniture(int itemId, int uid, int count);
    void reduceCloth(int itemId, int uid, int count);
    void reduceCommonItem(int itemId, int count);
    void delFurniture(int itemId, int uid);
    void delCloth(int itemId, int uid);
    void delCommonItem(int itemId);
    void cleanFurniture() { furniture_.clear(); }
    void cleanCloth() { clothes_.clear(); }
    void cleanCommonItem() { common_.clear(); }

    int getItemNum(int itemId) const;
    int getFurnitureNum(int itemId) const;
    int getClothNum(int itemId) const;
    int getCommonItemNum(int itemId) const;
    bool isFurnitureExist(int itemId, int uid) { return findFurnitureByIDAndUid(itemId, uid); }
    bool isClothExist(int itemId, int uid) { return findClothByIDAndUid(itemId, uid); }
    bool isCommonItemExist(int itemId) const { return common_.contains(itemId); }
    strMyToolItem* findFurnitureByIDAndUid(int itemId, int uid);
    strMyToolItem* findClothByIDAndUid(int itemId, int uid);
    strMyToolItem* findCommonItemByID(int itemId);

    void setGetTime(int itemId, unsigned time);  // the latest counts
    unsigned getTime(int itemId) const;
    void delGetTime(int itemId) { getTimes_.erase(itemId); }

    // From the bag itself.
    std::vector<int> getInUseClothID(bool self) const;  // worn by the player, or by the housekeeper
    unsigned getClothInuseUID(int clothId) const;       // the largest id of its copies, 0 when there is none
    int getClothUnUseNum(int clothId) const;
    std::vector<int> getAllHaveClothID() const;

private:
    std::map<int, std::vector<strMyToolItem>> furniture_, clothes_;
    std::map<int, strMyToolItem> common_;
    std::map<int, unsigned> getTimes_;
};
