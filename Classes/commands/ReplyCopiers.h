#pragma once

#include <vector>

#include "Classes/core/player/Bag.h"

namespace google::protobuf {
template <class>
class RepeatedPtrField;
}
namespace shareproto {
class item_list_t;
class cloth_info_t;
class cloth_list_t;
class furniture_info_t;
class user_info_t;
class skill_list_t;
class seed_info_t;
class seed_list_t;
}  // namespace shareproto
namespace onlineproto {
class round_user_info_t;
}

class _strPlayerInfo;
struct OwnedSkill;
struct StrSeedInfo;
struct roundOne;

// One field of each record, for those who take lists side by side:  column(items, &strMyToolItem::count)
template <class Record, class Field>
std::vector<Field> column(const std::vector<Record>& records, Field Record::*field) {
    std::vector<Field> values;
    for (const Record& record : records) values.push_back(record.*field);
    return values;
}

// From the records of replies to the game's own.
namespace shareprotoAnalysis {

// Of clothes and furniture in one list: a broken reply must not stall the game.
constexpr int kMostCopies = 2'500;

// Changes for MyTools::addItems(). Clothes and furniture come one by one, each copy with a local id of its own. Not
// positive: the items go instead of coming.
std::vector<strMyToolItem> item_list_t(const shareproto::item_list_t& list, bool isNew, bool positive,
                                       int mostCopies = kMostCopies);
Outfit cloth_list_t(const shareproto::cloth_list_t& list, int stateFilter = -1);  // below 0: all
Outfit cloth_list_t(const google::protobuf::RepeatedPtrField<shareproto::cloth_info_t>& clothes, int stateFilter = -1,
                    const char* inTheLog = "playerClothes");
FurnitureCopy furniture_info_t(const shareproto::furniture_info_t& piece);
Ref<_strPlayerInfo> user_info_t(const shareproto::user_info_t& user, const shareproto::cloth_list_t& clothes);
std::vector<OwnedSkill> skill_list_t(const shareproto::skill_list_t& list);
StrSeedInfo seed_info_t(const shareproto::seed_info_t& seed);
std::vector<StrSeedInfo> seed_list_t(const shareproto::seed_list_t& list);

}  // namespace shareprotoAnalysis

// What the player has of gold, diamonds, stamina and experience.
void takePurse(const shareproto::user_info_t& own);

// Into the bag, as new ones; shown: with the popup that tells the player so.
void receiveItems(const shareproto::item_list_t& items, bool shown = true);

namespace onlineprotoAnalysis {

roundOne round_user_info_t(const onlineproto::round_user_info_t& side);

}
