#pragma once

#include <vector>

#include "Classes/core/tables/ClothTypes.h"

class SkeletonRenderer;
class clothesItemDetail;

// What the figure shows where clothes are missing.
struct BodyLook {
    bool slim = false;  // the body as it is drawn below clothes
    bool homeTop = false, homeBottom = false;
    bool operator==(const BodyLook&) const = default;
};
BodyLook bodyLook(const std::vector<int>& wornSubTypes);

// The suit that is worn with all its clothes; the lowest id if there are several, 0 if there is none.
int completeSuit(const std::vector<int>& wornClothes);

bool sharesSlot(const clothesItemDetail& one, const clothesItemDetail& other);

// Hangs a cloth into its slots, where it replaces what was there; `later`: its pictures may take some frames.
void hangCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth, bool later = false);
void takeCloth(SkeletonRenderer& figure, const clothesItemDetail& cloth);
