#include "Classes/social/profiles/playerInfoDat.h"
#include "engine/base/Values.h"
#include "engine/script/Binder.h"

namespace {

template <std::vector<int> _strPlayerInfo::*list>
Array* asArray(_strPlayerInfo& profile) {
    auto* values = Array::create();
    for (int value : profile.*list) values->add(Integer::create(value));
    return values;
}

}  // namespace

BIND(social) {
    module.type<_strPlayerInfo>("_strPlayerInfo", base<Object>)
        .variable<&_strPlayerInfo::nick>("nick")
        .variable<&_strPlayerInfo::userId>("userId")
        .variable<&_strPlayerInfo::sex>("sex")
        .variable<&_strPlayerInfo::gold>("gold")
        .variable<&_strPlayerInfo::diamond>("diamond")
        .variable<&_strPlayerInfo::exp>("exp")
        .variable<&_strPlayerInfo::power>("power")
        .variable<&_strPlayerInfo::default_room_id>("default_room_id")
        .variable<&_strPlayerInfo::default_room_name>("default_room_name")
        .variable<&_strPlayerInfo::room_password>("room_password")
        .variable<&_strPlayerInfo::title>("title")
        .variable<&_strPlayerInfo::consortia>("consortia")
        .variable<&_strPlayerInfo::birthday>("birthday")
        .variable<&_strPlayerInfo::vip>("vip")
        .variable<&_strPlayerInfo::greeting>("greeting")
        .variable<&_strPlayerInfo::popularity>("popularity")
        .variable<&_strPlayerInfo::renqi>("renqi")
        .variable<&_strPlayerInfo::last_achievement>("last_achievement")
        .variable<&_strPlayerInfo::isfirend>("isfirend")
        .variable<&_strPlayerInfo::isforbid>("isforbid")
        .variable<&_strPlayerInfo::cpUserId>("cpUserId")
        .variable<&_strPlayerInfo::isReqCp>("isReqCp")
        .variable<&_strPlayerInfo::plant_pot_num>("plant_pot_num")
        .variable<&_strPlayerInfo::steward_nick>("steward_nick")
        .variable<&_strPlayerInfo::item_id_vec>("item_id_vec")
        .variable<&_strPlayerInfo::item_count_vec>("item_count_vec")
        .variable<&_strPlayerInfo::furn_uid_vec>("furn_uid_vec")
        .variable<&_strPlayerInfo::furn_id_vec>("furn_id_vec")
        .variable<&_strPlayerInfo::furn_state_vec>("furn_state_vec")
        .variable<&_strPlayerInfo::skill_id>("skill_id")
        .variable<&_strPlayerInfo::skill_quality>("skill_quality")
        .variable<&_strPlayerInfo::skill_level>("skill_level")
        .variable<&_strPlayerInfo::skill_pos>("skill_pos")
        .variable<&_strPlayerInfo::skill_unlock_time>("skill_unlock_time")
        .method<&asArray<&_strPlayerInfo::clothUidVec>>("getClothUidVec")
        .method<&asArray<&_strPlayerInfo::clothIdVec>>("getClothIdVec")
        .method<&asArray<&_strPlayerInfo::clothStateVec>>("getClothStateVec");
    module.type<playerInfoDat>("playerInfoDat", base<Object>)
        .function<&playerInfoDat::getInstance>("getInstance")
        .method<&playerInfoDat::getPlayerInfoByUserId>("getPlayerInfoByUserId")
        .method<&playerInfoDat::hasPlayerInfoByUserId>("hasPlayerInfoByUserId")
        .method<&playerInfoDat::get_year_month_day>("get_year_month_day")
        .method<&playerInfoDat::getPlayerNick>("getPlayerNick")
        .method<&playerInfoDat::showPlayerInfoByUserId>("showPlayerInfoByUserId")
        .method<&playerInfoDat::createPlayerInfoLayerByUseId>("createPlayerInfoLayerByUseId")
        .method<&playerInfoDat::removePlayerInfoByUserId>("removePlayerInfoByUserId")
        .method<&playerInfoDat::showPlayerInfoByUserNick>("showPlayerInfoByUserNick");
}
