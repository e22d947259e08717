// What the player owns: every change goes through here, so that bag, index, player values, screens and scripts agree.
#include <algorithm>

#include "Classes/core/GameEventListener.h"
#include "Classes/core/Hooks.h"
#include "Classes/core/player/ItemDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "engine/base/Format.h"
#include "engine/base/Values.h"

static void tellIndex(int itemId, int count) {
    if (count > 0)
        ItemDataManager::getInstance()->addItem({itemId, count});
    else
        ItemDataManager::getInstance()->reduceItem({itemId, count});
}

void MyTools::addItem(const strMyToolItem& change, bool fireEvent, bool showReward) {
    int id = change.itemId;
    if (change.count == 0) return;
    if (change.count > 0) {
        if (ItemXMLManager::isFurniture(id))
            addFurniture(change.uid, id, change.room, change.x, change.y, change.z, change.ori, change.isNew);
        else if (ItemXMLManager::isClothes(id))
            addCloth(id, id, change.state, change.getTime, change.isNew);
        else
            addcommonItemWithNum(id, change.count, change.isNew);
        ItemDataManager::getInstance()->setGetTime(id, change.getTime);
    } else {
        if (ItemXMLManager::isFurniture(id))
            rediusFurniture(id);
        else if (ItemXMLManager::isClothes(id))
            rediusCloth(id);
        else
            rediusCommonItemWithNum(id, -change.count);
    }
    if (fireEvent) GameEventListener::getInstance()->dispatcherEvent("ITEM_CHANGED");
    if (showReward && change.count > 0) hooks().showReward({id}, {change.count});
}

void MyTools::addItems(const std::vector<strMyToolItem>& changes, bool fireEvent, bool showReward) {
    auto* changed = fireEvent ? Array::create() : nullptr;
    std::vector<int> rewards, counts;
    for (const auto& change : changes) {
        addItem(change, false, false);
        if (changed) changed->add(make<strItem>(change.itemId, getItemNum(change.itemId), change.uid));
        if (change.count < 1) continue;
        rewards.push_back(change.itemId);
        counts.push_back(change.count);
    }
    if (changed) GameEventListener::getInstance()->dispatcherEvent("ITEM_CHANGED", changed);
    if (showReward) hooks().showReward(rewards, counts);
}

void MyTools::addItemsWithArray(const Array* changes, bool fireEvent, bool showReward) {
    std::vector<strMyToolItem> list;
    if (changes)
        for (const auto& change : changes->all<strMyToolItem>()) list.push_back(*change);
    addItems(list, fireEvent, showReward);
}

void MyTools::popItemForLua() {
    std::vector<strMyToolItem> grants;
    for (auto [itemId, count] : std::exchange(luaItems_, {})) grants.emplace_back(itemId, count);
    addItems(grants, true, true);
}

void MyTools::delItem(int itemId, int count) {
    if (ItemXMLManager::isCommonOrTokenItem(itemId)) {
        logLine("delete normal item(itemid=%d,count=%d)", itemId, count);
        rediusCommonItemWithNum(itemId, count);
    } else if (ItemXMLManager::isClothes(itemId)) {
        for (int i = std::min(count, getItemNum(itemId)); i > 0; --i) {
            logLine("delete clothes item(itemid=%d)", itemId);
            if (getClothUnUsedNum(itemId) > 0) rediusCloth(itemId);
        }
    } else if (ItemXMLManager::isFurniture(itemId)) {
        for (int i = std::min(count, getItemNum(itemId)); i > 0; --i) {
            logLine("delete furniture item(itemid=%d)", itemId);
            rediusFurniture(itemId);
        }
    } else if (ItemXMLManager::isAttributeItem(itemId)) {
        logLine("delete attributeItem(uid=%d,itemid=%d,room=%d)", 0, itemId, 0);
        addVirtualItemWithNum(itemId, -count);
    }
}

int MyTools::getItemNum(int itemId) const {
    return ItemXMLManager::isAttributeItem(itemId) ? getAttributeItemNum(itemId) : bag.count(itemId);
}

int MyTools::getAttributeItemNum(int itemId) const {
    switch (itemId) {
        case kPowerItem: return powerValue;
        case kGoldItem: return money;
        case kDiamondItem: return diamond;
        case kLevelItem: return getSelfLevel();
        case kCoupleLevelItem: return hooks().coupleLevel();
        case kCoupleIntimacyItem:
            return commonDataManager::getInstance()->getCommonDataValue(commonDataManager::kCoupleIntimacy);
        default: return 0;
    }
}

void MyTools::addCloth(int, int itemId, int state, int getTime, bool isNew) {
    bag.addCloth(itemId, state, getTime, isNew);
    tellIndex(itemId, 1);
}

void MyTools::rediusCloth(int itemId) {
    auto gone = bag.removeCloth(itemId);
    if (!gone) return hooks().showToast(format("%d未找到，删除失败", itemId));
    tellIndex(itemId, -1);
    if (gone->state != kClothFree)
        GameEventListener::getInstance()->dispatcherEvent("TAKEOFF_CLOTH", String::create(std::to_string(itemId)));
}

void MyTools::addFurniture(int uid, int itemId, int room, int x, int y, int z, int ori, bool isNew) {
    if (bag.placeFurniture({uid, itemId, room, z > 0 ? -x : x, y, ori}, isNew)) tellIndex(itemId, 1);
}

void MyTools::rediusFurniture(int itemId) {
    if (bag.removeStoredFurniture(itemId)) tellIndex(itemId, -1);
}

void MyTools::changeFurnitureUid(int oldUid, int newUid) {
    auto piece = std::ranges::find(bag.furniture, oldUid, &FurnitureCopy::uid);
    if (piece != bag.furniture.end()) piece->uid = newUid;
}

void MyTools::addcommonItemWithNum(int itemId, int count, bool isNew) {
    if (ItemXMLManager::isVirtualItem(itemId)) return addVirtualItemWithNum(itemId, count);
    bag.addItem(itemId, count, isNew);
    tellIndex(itemId, count);
}

void MyTools::rediusCommonItemWithNum(int itemId, int count) {
    if (ItemXMLManager::isVirtualItem(itemId)) return addVirtualItemWithNum(itemId, -count);
    bag.removeItem(itemId, count);
    tellIndex(itemId, -count);
}

void MyTools::addVirtualItemWithNum(int itemId, int count) {
    switch (itemId) {
        case kPowerItem: setPowerNum(powerValue + count); break;
        case kGoldItem: addMoney(count, false); break;
        case kDiamondItem: addDiamond(count, false); break;
        case kExpItem: setExp(exp + count, count); break;
    }
    bag.virtualItem[itemId] += count;
    tellIndex(itemId, count);
}

void MyTools::addNowFurnitureLua(int uid, int itemId, int room, int x, int y, int ori) {
    nowFurniture.push_back({uid, itemId, room, x, y, ori});
}

std::vector<int> MyTools::getSelfInUsedCloth(bool self) const {
    return ItemDataManager::getInstance()->getInUseClothID(self);
}

int MyTools::getItemGetTime(int clothUid) const {
    auto* copy = bag.findCloth(clothUid);
    return copy ? copy->getTime : 0;
}

int MyTools::getItemGetTimeByItemId(int itemId) const {
    return static_cast<int>(ItemDataManager::getInstance()->getTime(itemId));
}

void MyTools::printAllFurniture() const {
    for (const auto& piece : bag.furniture)
        logLine("printAllFurniture: uid = %d, id = %d, roomid = %d, x = %d, y = %d, origin = %d", piece.uid,
                piece.itemId, piece.room, piece.x, piece.y, piece.ori);
}

void MyTools::cleanAllClothes() {
    bag.cleanClothes();
    ItemDataManager::getInstance()->cleanCloth();
}

void MyTools::cleanAllFurniture() {
    bag.furniture.clear();
    ItemDataManager::getInstance()->cleanFurniture();
}

// A login fills the bag anew. What was new to one player isn't to the next.
void MyTools::cleanAllCommonItems() {
    bag.cleanItems();
    ItemDataManager::getInstance()->cleanCommonItem();
    if (std::exchange(newMarksOf_, getSelfUserId()) != getSelfUserId()) bag.cleanNewMarks();
}
