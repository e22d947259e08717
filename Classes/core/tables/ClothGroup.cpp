#include "Classes/core/tables/ClothGroup.h"

#include "Classes/core/tables/ClothTypes.h"

std::vector<int> subTypesOf(ClothGroup group) {
    switch (group) {
        case ClothGroup::Hair: return {kHair};
        case ClothGroup::Dress: return {kDress};
        case ClothGroup::Coat: return {kCoat};
        case ClothGroup::Top: return {kTop};
        case ClothGroup::Bottom: return {kBottom};
        case ClothGroup::Socks: return {12};
        case ClothGroup::Shoes: return {13};
        case ClothGroup::Ornaments: return {9, 14, 15, 16, 17, 18, 19, 21, 26, 28};
        case ClothGroup::Other: return {kFace, 3, 4, 5, 6, 10, 20, 22, 23, 25};
    }
    return {};
}
