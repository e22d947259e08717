#pragma once

#include <vector>

// The groups in which shops, workshop and backpack show clothes, each with the number of its picture. The fitting room
// has finer ones, in "table/FittingRoomSubType.xml".
enum class ClothGroup {
    Hair = 2,
    Dress = 3,
    Coat = 4,
    Top = 5,
    Bottom = 6,
    Socks = 8,
    Shoes = 9,
    Ornaments = 10,
    Other = 11,
};
constexpr ClothGroup kClothGroups[] = {ClothGroup::Hair,  ClothGroup::Dress,     ClothGroup::Coat,
                                       ClothGroup::Top,   ClothGroup::Bottom,    ClothGroup::Socks,
                                       ClothGroup::Shoes, ClothGroup::Ornaments, ClothGroup::Other};

std::vector<int> subTypesOf(ClothGroup group);
