// The requests, each with its command and what its builder needs: see NC_Notification.
#include <algorithm>

#include "Classes/net/BaseRequestMsg.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "online.pb.h"

template <class... Values>
static bool request(int cmd, const Values&... values) {
    return NC_Notification::notifyNC("CS", cmd, values...);
}

void GameNetDelegate::sendUnasked(int cmd, const std::string& body) {
    const Ref<LuaBaseRequestMsg> request = LuaBaseRequestMsg::create();
    request->setMessageHead(0, 0, cmd, 1, 1);
    request->setRequestMessage(body, static_cast<int>(body.size()));
    unasked_.insert(request->send());
}

void GameNetDelegate::askForLostFriends() {
    if (!underWay_.hasLost(Stake::Friends)) return;
    underWay_.isToldAnew(Stake::Friends);
    onlineproto::cs_get_friend_list request;
    request.set_type(onlineproto::NORMAL_GET);
    sendUnasked(1090, request.SerializeAsString());
}

// Session
bool GameNetDelegate::CS_Session_Login(const std::string& accountId, const std::string& session) {
    return request(1, accountId, session);
}
bool GameNetDelegate::CS_Create_Role(int sex, const std::string& nick, int serverId) {
    return request(2, sex, nick, serverId);
}
bool GameNetDelegate::CS_Get_RandomName() { return request(5); }
bool GameNetDelegate::CS_Get_Online_Info(int serverId) { return request(3, serverId); }
bool GameNetDelegate::CS_Enter_Srv(int userId, const std::string& session, int serverId) {
    sequence_ = 0;
    unasked_.clear();
    return request(1000, userId, session, serverId);
}
bool GameNetDelegate::CS_Relogin(int userId) { return request(1041, userId); }
bool GameNetDelegate::CS_Normal_Leave_Svr() { return request(1042); }
bool GameNetDelegate::CS_Add_Items(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    return request(1001, itemIds, counts);
}
bool GameNetDelegate::CS_Special_Account_Verify(int) {
    return BaseRequestMsg(1055, onlineproto::cs_special_account_verify()).sendMessage();
}

// Homes
bool GameNetDelegate::CS_Home_Enter(int userId, int room, int password) {
    return request(1002, userId, room, password);
}
bool GameNetDelegate::CS_CP_Home_Enter(int userId, int password) { return request(1156, userId, password); }
bool GameNetDelegate::CS_Home_leave() { return request(10008); }
bool GameNetDelegate::CS_Home_Walk(int x, int y) { return request(10007, x, y); }
bool GameNetDelegate::CS_Home_Interactive(const furnitureItemDetail* furniture, int extra, int operation, int bubble) {
    return request(1033, furniture, extra, operation, bubble);
}
bool GameNetDelegate::CS_Home_Get_Home_Info(int userId) { return request(10011, userId); }
bool GameNetDelegate::CS_Home_Set_Info(int room, const std::string& name, int password) {
    return request(1049, room, name, password);
}
bool GameNetDelegate::CS_Home_Get_User_list() { return request(10001); }
bool GameNetDelegate::CS_Home_Add_Popularity(int userId, int room) { return request(1004, userId, room); }
bool GameNetDelegate::CS_Home_Get_Home_list() { return request(1045); }
bool GameNetDelegate::CS_HomePX_Get_Users_Num(const std::vector<int>& userIds) { return request(10012, userIds); }
bool GameNetDelegate::CS_Home_Save_Furniture(const Array* changed, const Array* added) {
    return request(10005, changed, added);
}
bool GameNetDelegate::CS_CP_Home_Save_Furniture(const Array* changed, const Array* added) {
    return request(10022, changed, added);
}
bool GameNetDelegate::CS_Move_CP_Home_Furniture() { return request(10021); }
bool GameNetDelegate::CS_Home_Buy_Room(int room) { return request(1016, room); }
bool GameNetDelegate::CS_Home_Expand() { return request(1015); }
bool GameNetDelegate::CS_Set_Default_Room(int room) { return request(1017, room); }
bool GameNetDelegate::CS_Select_Default_Room(int room) { return request(1047, room); }

// Courtyard, message board and flowers
bool GameNetDelegate::CS_Courtyard_enter(int userId) { return request(1200, userId); }
bool GameNetDelegate::CS_Courtyard_leave() { return request(10100); }
bool GameNetDelegate::CS_Courtyard_plant(int pot, int seed) { return request(1201, pot, seed); }
bool GameNetDelegate::CS_Courtyard_harvest(int pot, int price, int early) { return request(1202, pot, price, early); }
bool GameNetDelegate::CS_Courtyard_wish(int pot, int seed) { return request(1203, pot, seed); }
bool GameNetDelegate::CS_add_Courtyard_plant_pot() { return request(1204); }
bool GameNetDelegate::CS_get_Courtyard_plant_list() { return request(1205); }
bool GameNetDelegate::CS_rand_Courtyard() { return request(1207); }
bool GameNetDelegate::CS_Get_Message(int type) { return request(1038, type); }
bool GameNetDelegate::CS_give_flower(int userId) { return request(1135, userId); }
bool GameNetDelegate::CS_get_give_flower() { return request(1136); }
bool GameNetDelegate::CS_Harvest_Flower(int room, int position) { return request(1026, room, position); }
bool GameNetDelegate::CS_Home_Cultivate_Flower(int room) { return request(1048, room); }

// Clothes, shops and rewards
bool GameNetDelegate::CS_Set_Cloth_State(int wearer, const std::vector<int>& puttingOn,
                                         const std::vector<int>& takingOff) {
    return request(1009, wearer, puttingOn, takingOff);
}
bool GameNetDelegate::CS_Buy_Product(int product, int count, int kind) { return request(1005, product, count, kind); }
bool GameNetDelegate::CS_get_gashon(int product) { return request(1006, product); }
bool GameNetDelegate::CS_Cloth_produce_item(int item, int kind) { return request(1018, item, kind); }
bool GameNetDelegate::CS_Cloth_decompose_item(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    return request(1019, itemIds, counts);
}
bool GameNetDelegate::CS_Get_Reward(int event, int kind) { return request(1027, event, kind); }
bool GameNetDelegate::CS_vip_buy_privilege(int privilege) { return request(1034, privilege); }
bool GameNetDelegate::CS_Get_Free_Item(int index) { return request(1208, index); }

// Missions
bool GameNetDelegate::CS_Mission_CheckPoint_Grade(int gate, int mission, int kind, const std::set<int>& clothIds) {
    return request(1010, gate, mission, kind, clothIds);
}
bool GameNetDelegate::CS_Mission_Normal_Challenge(int gate, int kind, int mission) {
    return request(1011, gate, kind, mission);
}
bool GameNetDelegate::CS_Mission_CheckPoint_Clearnout(int sweeps, int gate, int kind, int mission) {
    return request(1013, sweeps, gate, kind, mission);
}
bool GameNetDelegate::CS_Mission_Get_S_Reward(int gate, int stars) { return request(1012, gate, stars); }
bool GameNetDelegate::CS_checkpoint_get_level_reward(int gate, int mission, int kind) {
    return request(1040, gate, mission, kind);
}
bool GameNetDelegate::CS_buy_faerie_times(int gate, int mission, int kind) {
    return request(1044, gate, mission, kind);
}
bool GameNetDelegate::CS_buy_mission_recommend(int gate, int mission, int kind, int index) {
    return request(1170, gate, mission, kind, index);
}

// Arena, skills and rankings
bool GameNetDelegate::CS_Arena_Enter() { return request(1060); }
bool GameNetDelegate::CS_Arena_Rand_competitor(int count) { return request(1061, count); }
bool GameNetDelegate::CS_Arena_Start_Pk(int userId, const std::vector<int>& clothIds, const std::vector<int>& further) {
    return request(1062, userId, clothIds, further);
}
bool GameNetDelegate::CS_arena_get_cur_subject_info() { return request(1063); }
bool GameNetDelegate::CS_Equip_Skill(const std::vector<int>& skillIds, const std::vector<int>& slots) {
    return request(1051, skillIds, slots);
}
bool GameNetDelegate::CS_Skill_Level_Up(int skillId) { return request(1052, skillId); }
bool GameNetDelegate::CS_Skill_Upgrade(int skillId) { return request(1053, skillId); }
bool GameNetDelegate::CS_Cache_Get_Rank(int key, int member) { return request(1021, key, member); }
bool GameNetDelegate::CS_Cache_Get_Common_Rank_List(int type, int start, int end, int subType) {
    return request(1100, type, start, end, subType);
}

// Chat, friends and mail. The three kinds of public chat share a command.
constexpr int kHorn = 1, kPrivate = 2, kWorld = 3;
constexpr int kEverybody = 0;
bool GameNetDelegate::CS_Horn_Chat(const std::string& text, int messageType) {
    return request(1014, kHorn, kEverybody, text, messageType);
}
bool GameNetDelegate::CS_World_Chat(const std::string& text, int messageType) {
    return request(1014, kWorld, kEverybody, text, messageType);
}
bool GameNetDelegate::CS_Private_Chat(int receiver, const std::string& text, int messageType) {
    return request(1014, kPrivate, receiver, text, messageType);
}
bool GameNetDelegate::CS_Friend_Chat(int receiver, const std::string& text, int messageType) {
    return request(1084, receiver, text, messageType);
}
bool GameNetDelegate::CS_Home_Chat(const std::string& text, int messageType) {
    return request(10015, text, messageType);
}
bool GameNetDelegate::CS_Public_Scene_Chat(const std::string& text, int messageType) {
    return request(12007, text, messageType);
}
bool GameNetDelegate::CS_Get_Friend_List(int type, bool openLayer) { return request(1090, type, openLayer); }
bool GameNetDelegate::CS_Req_Add_Friend(int userId) { return request(1080, userId); }
bool GameNetDelegate::CS_Deal_With_Req_Add_Friend(int requester, int answer, const std::string& messageId) {
    return request(1082, requester, answer, messageId);
}
bool GameNetDelegate::CS_Push_Friend() { return request(1086); }
bool GameNetDelegate::CS_Manage_Friend_Relationship(int operation, const std::vector<int>& userIds) {
    return request(1089, operation, userIds);
}
bool GameNetDelegate::CS_Get_Tms_For_Send_Vp(int friendId) { return request(1092, friendId); }
bool GameNetDelegate::CS_send_mail(int friendId) { return request(1028, friendId); }
bool GameNetDelegate::CS_get_mail_list() { return request(1029); }
bool GameNetDelegate::CS_get_a_mail(int mailId) { return request(1030, mailId); }
bool GameNetDelegate::CS_get_mail_accessory(int operation, int mailId) { return request(1031, operation, mailId); }
bool GameNetDelegate::CS_del_mail(const std::vector<int>& mailIds) { return request(1032, mailIds); }

// Couples
bool GameNetDelegate::CS_Req_Jion_Cp(int userId, const std::string& nick) { return request(1093, userId, nick); }
bool GameNetDelegate::CS_Deal_With_Req_Cp(int answer, const std::vector<int>& requesters,
                                          const std::vector<std::string>& messageIds) {
    return request(1094, answer, requesters, messageIds);
}
bool GameNetDelegate::CS_Dismiss_Cp_Relate(int partner) { return request(1096, partner); }
bool GameNetDelegate::CS_get_user_encounter_info() { return request(1155); }
bool GameNetDelegate::CS_set_wish(const std::string& wish) { return request(1152, wish); }
bool GameNetDelegate::CS_set_label(const std::vector<int>& labels) { return request(1153, labels); }
bool GameNetDelegate::CS_player_search_user_by_label() { return request(1154); }
bool GameNetDelegate::CS_search_user_encounter_info(int type, int userId, const std::string& nick) {
    return request(1206, type, userId, nick);
}
bool GameNetDelegate::CS_Give_Item_To_Cp(int item, int count) { return request(1114, item, count); }
bool GameNetDelegate::CS_Cp_Value_Require_Prize(int level) { return request(1213, level); }

// Common data, profiles and daily things
bool GameNetDelegate::CS_OnLine_Get_Comment_Data(int kind, const std::vector<int>& keys) {
    return request(1007, kind, keys);
}
bool GameNetDelegate::CS_Online_Set_Comment_Data(const std::map<int, int>& values) { return request(1008, values); }
bool GameNetDelegate::CS_Get_Player_Common_Data(int userId, const std::vector<int>& keys, int extra) {
    return request(1098, userId, keys, extra);
}
bool GameNetDelegate::CS_Sign_Up(int type) { return request(1142, type); }
bool GameNetDelegate::CS_get_daily_power(int period) { return request(1209, period); }
bool GameNetDelegate::CS_get_pay_reward(int type, int extra) { return request(1210, type, extra); }
bool GameNetDelegate::CS_Get_Player_Info(int userId, int tag) { return CS_Get_Players_Info({userId}, tag); }
bool GameNetDelegate::CS_Get_Players_Info(const std::vector<int>& userIds, int tag) {
    return request(1024, userIds, tag);
}
void GameNetDelegate::Clip_Get_Players_Info(const std::vector<int>& userIds, int tag) {
    constexpr std::ptrdiff_t kMostAtOnce = 15;
    for (auto first = userIds.begin(); first != userIds.end();) {
        auto last = first + std::min(kMostAtOnce, userIds.end() - first);
        CS_Get_Players_Info({first, last}, tag);
        first = last;
    }
}
bool GameNetDelegate::CS_Get_Userid_By_Nick(const std::string& nick, int tag) { return request(1212, nick, tag); }
bool GameNetDelegate::CS_get_title_list() { return request(1046); }
bool GameNetDelegate::CS_Set_Greeting(const std::string& greeting) { return request(1130, greeting); }
bool GameNetDelegate::CS_set_Birthday(int birthday) { return request(1131, birthday); }
bool GameNetDelegate::CS_set_title(int title) { return request(1132, title); }
bool GameNetDelegate::CS_set_nickname(const std::string& nick) { return request(1133, nick); }
bool GameNetDelegate::CS_Set_Steward_Nick(const std::string& nick) { return request(1134, nick); }

// Town and its people
bool GameNetDelegate::CS_Public_Scene_Enter(int map) { return request(1150, map); }
bool GameNetDelegate::CS_Public_Scene_Leave() { return request(12000); }
bool GameNetDelegate::CS_Public_Scene_Walk(int x, int y) { return request(12002, x, y); }
bool GameNetDelegate::CS_Public_Scene_Interactive(int target, int extra, int operation) {
    return request(1151, target, extra, operation);
}
bool GameNetDelegate::CS_Change_Scene_Copy(int copy) { return request(12010, copy); }
bool GameNetDelegate::CS_Get_Scene_Copy_List() { return request(12009); }
bool GameNetDelegate::CS_Get_Scene_Map_Users() { return request(12011); }
bool GameNetDelegate::CS_Public_Scene_Get_Points() { return request(12013); }
bool GameNetDelegate::CS_Public_Scene_Treasure_Hunt(int map, int point) { return request(1157, map, point); }
bool GameNetDelegate::CS_get_npc_love_infos() { return request(1035); }
bool GameNetDelegate::CS_add_npc_love_value_by_send_gift(int npc, const std::vector<int>& itemIds,
                                                         const std::vector<int>& counts) {
    return request(1036, npc, itemIds, counts);
}
bool GameNetDelegate::CS_add_npc_love_value_by_inviate_npc(int npc) { return request(1037, npc); }
bool GameNetDelegate::CS_get_reward_npc_love(int npc, int item) { return request(1113, npc, item); }
