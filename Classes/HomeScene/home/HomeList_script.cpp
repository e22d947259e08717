#include "Classes/HomeScene/home/HomeList.h"
#include "Classes/core/player/PlayerFields.h"

static std::vector<HomeListEntry>& homes(MyTools&) { return homeList(); }

BIND(home) {
    auto player = module.type<MyTools>("MyTools", base<Object>);
    player.method<[](MyTools&) { homeList().clear(); }>("cleanHomeList");
    bindCount<homes>(player, "sc_homeList_count");
    bindColumn<homes, &HomeListEntry::userId>(player, "sc_homeList_userid_arr");
    bindColumn<homes, &HomeListEntry::userName>(player, "sc_homeList_userName");
    bindColumn<homes, &HomeListEntry::roomId>(player, "sc_homeList_roomid_arr");
    bindColumn<homes, &HomeListEntry::roomScale>(player, "sc_homeList_roomScale_arr");
    bindColumn<homes, &HomeListEntry::roomName>(player, "sc_homeList_name_arr");
    bindColumn<homes, &HomeListEntry::hasPassword>(player, "sc_homeList_hasPasswd_arr");
    bindColumn<homes, &HomeListEntry::popularity>(player, "sc_homeList_popularity_arr");
    bindColumn<homes, &HomeListEntry::visitors>(player, "sc_homeList_nowPeopleNumber_arr");
    bindColumn<homes, &HomeListEntry::userSex>(player, "sc_homeList_userSex_arr");
    bindColumn<homes, &HomeListEntry::userClothes>(player, "sc_homeList_userClothesArr_arr");
}
