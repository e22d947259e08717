#pragma once

#include <vector>

#include "Classes/core/player/clothesItemDetail.h"
#include "Classes/core/tables/ClothTypes.h"

class CClothesMutex;
class SkeletonAnimation;
class SkeletonRenderer;

// What the figure shows where clothes are missing.
struct BodyLook {
    bool slim = false;  // the body as it is drawn below clothes
    bool homeTop = false, homeBottom = false;
    bool operator==(const BodyLook&) const = default;
};
BodyLook bodyLook(const std::vector<int>& wornSubTypes);

// The suit that is worn with all its clothes; the lowest id if there are several, 0 if there is none.
int completeSuit(const std::vector<int>& wornClothes);

// Hangs a cloth into its slots, where it replaces what was there; `later`: its pictures may take some frames.
void hangCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth, bool later = false);
// Takes it off, and shows what it covered of the clothes that are left, except hidden sleeves. They come in the order
// of dressing.
void takeCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth,
               const std::vector<Ref<clothesItemDetail>>& left, const CClothesMutex& sleeves);
// All clothes of a figure that stays as it is: a coat hides the sleeves below it.
void dressFigure(SkeletonAnimation& figure, const std::vector<Ref<clothesItemDetail>>& clothes);
