#include "Classes/core/player/Bag.h"

#include <algorithm>

#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/util/Lookup.h"
#include "Classes/core/util/Numbers.h"

void strMyToolItem::initCommonInfo(int itemId, int count, bool isNew) {
    this->itemId = itemId;
    this->count = count;
    this->isNew = isNew;
}

void strMyToolItem::initClothInfo(int uid, int itemId, int count, int state, int getTime, bool isNew) {
    initCommonInfo(itemId, count, isNew);
    this->uid = uid;
    this->state = state;
    this->getTime = getTime;
}

void strMyToolItem::initFurnitureInfo(int uid, int itemId, int count, int room, int x, int y, int z, int ori,
                                      bool isNew) {
    initCommonInfo(itemId, count, isNew);
    this->uid = uid;
    this->room = room;
    this->x = x;
    this->y = y;
    this->z = z;
    this->ori = ori;
}

void strMyToolItem::initWithInfo(const strMyToolItem* other) {
    if (other) *this = *other;
}

template <class Copies>
static auto findByUid(Copies& copies, int uid) {
    return std::ranges::find_if(copies, [&](const auto& copy) { return copy.uid == uid; });
}

template <class Copies, class Matches>
static auto findFrom(Bag::End end, Copies& copies, Matches matches) {
    if (end == Bag::End::Oldest) return std::ranges::find_if(copies, matches);
    auto found = std::find_if(copies.rbegin(), copies.rend(), matches);
    return found == copies.rend() ? copies.end() : std::prev(found.base());
}

static void takeOff(Outfit& worn, int uid) {
    if (auto found = findByUid(worn, uid); found != worn.end()) worn.erase(found);
}

int Bag::count(int itemId) const {
    auto isIt = [&](const auto& copy) { return copy.itemId == itemId; };
    switch (itemKind(itemId)) {
        case ItemKind::Furniture: return static_cast<int>(std::ranges::count_if(furniture, isIt));
        case ItemKind::Cloth: return static_cast<int>(std::ranges::count_if(clothes, isIt));
        case ItemKind::Token: return valueOr(virtualItem, itemId, 0);
        default: {
            int total = 0;
            for (const auto& item : items)
                if (item.itemId == itemId) total = saturatedSum(total, item.count);
            return total;
        }
    }
}

int Bag::count(int clothId, ClothState state) const {
    return static_cast<int>(std::ranges::count_if(
        clothes, [&](const ClothCopy& copy) { return copy.itemId == clothId && copy.state == state; }));
}

const ClothCopy* Bag::findCloth(int uid) const {
    auto found = findByUid(clothes, uid);
    return found == clothes.end() ? nullptr : &*found;
}

const FurnitureCopy* Bag::findFurniture(int uid) const {
    auto found = findByUid(furniture, uid);
    return found == furniture.end() ? nullptr : &*found;
}

ClothCopy& Bag::addCloth(int itemId, int state, int getTime, bool isNew) {
    setNew(itemId, isNew, false);
    return clothes.emplace_back(ClothCopy{clothIds.next(), itemId, state, getTime});
}

std::optional<ClothCopy> Bag::removeCloth(int itemId, End from) {
    auto found =
        findFrom(from, clothes, [&](const ClothCopy& c) { return c.itemId == itemId && c.state == kClothFree; });
    if (found == clothes.end())
        found = findFrom(End::Newest, clothes, [&](const ClothCopy& c) { return c.itemId == itemId; });
    if (found == clothes.end()) return std::nullopt;
    ClothCopy gone = *found;
    clothes.erase(found);
    takeOff(worn, gone.uid);
    takeOff(wornByHousekeeper, gone.uid);
    forgetMarkIfGone(itemId);
    return gone;
}

void Bag::setClothState(int itemId, int uid, int state) {
    auto copy = findByUid(clothes, uid);
    if (state < kClothWorn) {
        if (copy != clothes.end()) {
            copy->uid = clothIds.next();
            copy->state = kClothFree;
        }
        takeOff(worn, uid);
        takeOff(wornByHousekeeper, uid);
        return;
    }
    // The server's id is new here when a copy is put on: any free copy takes it.
    if (copy == clothes.end() || copy->itemId != itemId)
        copy = std::ranges::find_if(clothes,
                                    [&](const ClothCopy& c) { return c.itemId == itemId && c.state == kClothFree; });
    if (copy == clothes.end())
        copy = std::ranges::find_if(clothes, [&](const ClothCopy& c) { return c.itemId == itemId; });
    // It may be worn already, under an older id.
    for (int id : {uid, copy == clothes.end() ? uid : copy->uid}) {
        takeOff(worn, id);
        takeOff(wornByHousekeeper, id);
    }
    if (copy != clothes.end()) {
        copy->uid = uid;
        copy->state = state;
    }
    wear({uid, itemId, state});
}

void Bag::numberCloth(int itemId, int uid, int state) {
    auto copy = std::ranges::find_if(clothes, [&](const ClothCopy& c) { return c.itemId == itemId && c.uid < 0; });
    if (copy == clothes.end()) copy = std::ranges::find(clothes, itemId, &ClothCopy::itemId);
    if (copy == clothes.end()) return;
    copy->uid = uid;
    copy->state = state;
    wear({uid, itemId, state});
}

void Bag::wear(const ClothCopy& copy) {
    if (copy.state == kClothWorn) worn.push_back(copy);
    if (copy.state == kClothOnHousekeeper) wornByHousekeeper.push_back(copy);
}

bool Bag::placeFurniture(const FurnitureCopy& piece, bool isNew) {
    if (auto known = findByUid(furniture, piece.uid); known != furniture.end()) {
        *known = piece;
        return false;
    }
    furniture.push_back(piece);
    setNew(piece.itemId, isNew, false);
    return true;
}

std::optional<FurnitureCopy> Bag::removeStoredFurniture(int itemId, End from) {
    auto found = findFrom(from, furniture, [&](const FurnitureCopy& f) { return f.itemId == itemId && f.room == 0; });
    if (found == furniture.end()) return std::nullopt;
    FurnitureCopy gone = *found;
    furniture.erase(found);
    forgetMarkIfGone(itemId);
    return gone;
}

void Bag::addItem(int itemId, int count, bool isNew) {
    auto known = std::ranges::find(items, itemId, &ItemCount::itemId);
    if (known != items.end()) {
        known->count = saturatedSum(known->count, count);
        return;
    }
    items.push_back({itemId, count});
    setNew(itemId, isNew, false);
}

void Bag::removeItem(int itemId, int count) {
    auto known = std::ranges::find(items, itemId, &ItemCount::itemId);
    if (known == items.end()) return;
    known->count = saturatedSum(known->count, -fromServer(count));
    if (known->count >= 1) return;
    items.erase(known);
    newMarks_.erase(itemId);
}

void Bag::cleanClothes() {
    clothes.clear();
    worn.clear();
    wornByHousekeeper.clear();
}

void Bag::cleanItems() {
    items.clear();
    virtualItem.clear();
}

void Bag::setNew(int itemId, bool isNew, bool force) {
    auto [mark, first] = newMarks_.try_emplace(itemId, isNew);
    if (!first) mark->second = force ? isNew : mark->second && isNew;
}

bool Bag::isNew(int itemId) const {
    auto mark = newMarks_.find(itemId);
    return mark != newMarks_.end() && mark->second;
}

void Bag::forgetMarkIfGone(int itemId) {
    if (count(itemId) == 0) newMarks_.erase(itemId);
}
