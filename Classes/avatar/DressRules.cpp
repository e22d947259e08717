#include "Classes/avatar/DressRules.h"

#include <algorithm>
#include <set>

#include "Classes/avatar/CClothesMutex.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/tables/suitsXML.h"
#include "Classes/ui/CommonUtils.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Format.h"

BodyLook bodyLook(const std::vector<int>& wornSubTypes) {
    auto wears = [&](int subType) { return std::ranges::count(wornSubTypes, subType) > 0; };
    bool top = wears(kTop), bottom = wears(kBottom);
    if (wears(kDress)) return {.slim = !top && !bottom};
    return {.slim = top || bottom || wears(kCoat), .homeTop = !top, .homeBottom = !bottom};
}

int completeSuit(const std::vector<int>& wornClothes) {
    std::set<int> suits;
    for (int cloth : wornClothes) suits.insert(ItemXMLManager::getInstance()->getSuitIdByClothId(cloth));
    auto* table = suitsXML::getInstance();
    for (int suit : suits)
        if (table->issuitsExist(suit) && CommonUtils::vectorConform(wornClothes, table->getsuitsClothVecById(suit)))
            return suit;
    return 0;
}

// The table's lists end with a comma, and "0" stands for none.
static bool isSlot(const std::string& name) { return !name.empty() && name != "0"; }

static void hang(SkeletonRenderer& figure, const clothesItemDetail& cloth, const std::string& slot, bool later) {
    figure.setAttachment(slot, "empty");
    figure.setAttachment(slot, format("%d-%s", cloth.itemID, slot), later);
}

void hangCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth, bool later) {
    for (const auto& slot : cloth.spineClothesPositions)
        if (isSlot(slot)) hang(figure, cloth, slot, later);
}

void takeCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth,
               const std::vector<Ref<clothesItemDetail>>& left, const CClothesMutex& sleeves) {
    for (const auto& slot : cloth.spineClothesPositions) {
        if (!isSlot(slot)) continue;
        auto covers = [&](const auto& other) {
            return std::ranges::count(other->spineClothesPositions, slot) > 0 && !sleeves.isHidden(other->itemID, slot);
        };
        auto top = std::find_if(left.rbegin(), left.rend(), covers);
        if (top == left.rend())
            figure.setAttachment(slot, "empty");
        else
            hang(figure, **top, slot, false);
    }
}

void dressFigure(SkeletonAnimation& figure, const std::vector<Ref<clothesItemDetail>>& clothes) {
    const bool hasCoat = std::ranges::any_of(clothes, [](const auto& cloth) { return cloth->itemSubType == kCoat; });
    auto* sleeves = hasCoat ? make<CClothesMutex>() : nullptr;  // reads its table
    if (sleeves) sleeves->init(&figure);
    for (const auto& cloth : clothes) {
        hangCloth(figure, *cloth);
        if (sleeves) sleeves->adjustMutex(cloth->itemSubType, cloth->itemID);
    }
}
