#pragma once

#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"
#include "Classes/core/tables/ClothGroup.h"

enum MAKEUP_TYPE : int {
    MAKEUP_TYPE_MAKE = 0,
    MAKEUP_TYPE_ADVANCE = 1,
    MAKEUP_TYPE_COLOR = 2,
    MAKEUP_TYPE_RESOLVE = 3,
    MAKEUP_TYPE_NONE = 4,
};

constexpr ClothGroup kWorkshopGroups[] = {ClothGroup::Hair,  ClothGroup::Dress,     ClothGroup::Coat,
                                          ClothGroup::Top,   ClothGroup::Bottom,    ClothGroup::Shoes,
                                          ClothGroup::Socks, ClothGroup::Ornaments, ClothGroup::Other};
int getStatusBySubType(int subType);  // the index of its group, −1 in none

// Where the arrows lead. Nowhere: −1 on the left, MAKEUP_TYPE_NONE on the right.
int getLeftMakeUpType(int tab);
int getRightMakeUpType(int tab);
bool judgeFunctionOpen(int tab);

// Clothes to make: those with a blueprint, those without, those that the player has.
void makeUpSort(std::vector<int>& clothIds);

enum class MakeLock { Open = 0, NoItem = 1, NoPrint = 2, MissionClosed = 3 };
MakeLock MakeUpHasOpen(int clothId);

// The last copy always stays, and so does one that is worn.
bool isClothCanResource(int clothId);
std::vector<int> clothesToDecompose();  // all of them; counts a large wardrobe once
int decomposeYield(const std::vector<ItemCount>& chosen);
