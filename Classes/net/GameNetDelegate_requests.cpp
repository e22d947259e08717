// The requests, each with its command and what its builder needs: see NC_Notification.
#include <algorithm>

#include "Classes/net/BaseRequestMsg.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "online.pb.h"

template <class... Values>
static void request(int cmd, const Values&... values) {
    NC_Notification::notifyNC("CS", cmd, values...);
}

// Session
void GameNetDelegate::CS_Session_Login(const std::string& accountId, const std::string& session) {
    request(1, accountId, session);
}
void GameNetDelegate::CS_Create_Role(int sex, const std::string& nick, int serverId) {
    request(2, sex, nick, serverId);
}
void GameNetDelegate::CS_Get_RandomName() { request(5); }
void GameNetDelegate::CS_Get_Online_Info(int serverId) { request(3, serverId); }
void GameNetDelegate::CS_Enter_Srv(int userId, const std::string& session, int serverId) {
    sequence_ = 0;
    request(1000, userId, session, serverId);
}
void GameNetDelegate::CS_Relogin(int userId) { request(1041, userId); }
void GameNetDelegate::CS_Normal_Leave_Svr() { request(1042); }
void GameNetDelegate::CS_Add_Items(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    request(1001, itemIds, counts);
}
void GameNetDelegate::CS_Special_Account_Verify(int) {
    BaseRequestMsg(1055, onlineproto::cs_special_account_verify()).sendMessage();
}

// Homes
void GameNetDelegate::CS_Home_Enter(int userId, int room, int password) { request(1002, userId, room, password); }
void GameNetDelegate::CS_CP_Home_Enter(int userId, int password) { request(1156, userId, password); }
void GameNetDelegate::CS_Home_leave() { request(10008); }
void GameNetDelegate::CS_Home_Walk(int x, int y) { request(10007, x, y); }
void GameNetDelegate::CS_Home_Interactive(const furnitureItemDetail* furniture, int extra, int operation, int bubble) {
    request(1033, furniture, extra, operation, bubble);
}
void GameNetDelegate::CS_Home_Get_Home_Info(int userId) { request(10011, userId); }
void GameNetDelegate::CS_Home_Set_Info(int room, const std::string& name, int password) {
    request(1049, room, name, password);
}
void GameNetDelegate::CS_Home_Get_User_list() { request(10001); }
void GameNetDelegate::CS_Home_Add_Popularity(int userId, int room) { request(1004, userId, room); }
void GameNetDelegate::CS_Home_Get_Home_list() { request(1045); }
void GameNetDelegate::CS_HomePX_Get_Users_Num(const std::vector<int>& userIds) { request(10012, userIds); }
void GameNetDelegate::CS_Home_Save_Furniture(const Array* changed, const Array* added) {
    request(10005, changed, added);
}
void GameNetDelegate::CS_CP_Home_Save_Furniture(const Array* changed, const Array* added) {
    request(10022, changed, added);
}
void GameNetDelegate::CS_Move_CP_Home_Furniture() { request(10021); }
void GameNetDelegate::CS_Home_Buy_Room(int room) { request(1016, room); }
void GameNetDelegate::CS_Home_Expand() { request(1015); }
void GameNetDelegate::CS_Set_Default_Room(int room) { request(1017, room); }
void GameNetDelegate::CS_Select_Default_Room(int room) { request(1047, room); }

// Courtyard, message board and flowers
void GameNetDelegate::CS_Courtyard_enter(int userId) { request(1200, userId); }
void GameNetDelegate::CS_Courtyard_leave() { request(10100); }
void GameNetDelegate::CS_Courtyard_plant(int pot, int seed) { request(1201, pot, seed); }
void GameNetDelegate::CS_Courtyard_harvest(int pot, int price, int early) { request(1202, pot, price, early); }
void GameNetDelegate::CS_Courtyard_wish(int pot, int seed) { request(1203, pot, seed); }
void GameNetDelegate::CS_add_Courtyard_plant_pot() { request(1204); }
void GameNetDelegate::CS_get_Courtyard_plant_list() { request(1205); }
void GameNetDelegate::CS_rand_Courtyard() { request(1207); }
void GameNetDelegate::CS_Get_Message(int type) { request(1038, type); }
void GameNetDelegate::CS_give_flower(int userId) { request(1135, userId); }
void GameNetDelegate::CS_get_give_flower() { request(1136); }
void GameNetDelegate::CS_Harvest_Flower(int room, int position) { request(1026, room, position); }
void GameNetDelegate::CS_Home_Cultivate_Flower(int room) { request(1048, room); }

// Clothes, shops and rewards
void GameNetDelegate::CS_Set_Cloth_State(int wearer, const std::vector<int>& puttingOn,
                                         const std::vector<int>& takingOff) {
    request(1009, wearer, puttingOn, takingOff);
}
void GameNetDelegate::CS_Buy_Product(int product, int count, int kind) { request(1005, product, count, kind); }
void GameNetDelegate::CS_get_gashon(int product) { request(1006, product); }
void GameNetDelegate::CS_Cloth_produce_item(int item, int kind) { request(1018, item, kind); }
void GameNetDelegate::CS_Cloth_decompose_item(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    request(1019, itemIds, counts);
}
void GameNetDelegate::CS_Get_Reward(int event, int kind) { request(1027, event, kind); }
void GameNetDelegate::CS_vip_buy_privilege(int privilege) { request(1034, privilege); }
void GameNetDelegate::CS_Get_Free_Item(int index) { request(1208, index); }

// Missions
void GameNetDelegate::CS_Mission_CheckPoint_Grade(int gate, int mission, int kind, const std::set<int>& clothIds) {
    request(1010, gate, mission, kind, clothIds);
}
void GameNetDelegate::CS_Mission_Normal_Challenge(int gate, int kind, int mission) {
    request(1011, gate, kind, mission);
}
void GameNetDelegate::CS_Mission_CheckPoint_Clearnout(int sweeps, int gate, int kind, int mission) {
    request(1013, sweeps, gate, kind, mission);
}
void GameNetDelegate::CS_Mission_Get_S_Reward(int gate, int stars) { request(1012, gate, stars); }
void GameNetDelegate::CS_checkpoint_get_level_reward(int gate, int mission, int kind) {
    request(1040, gate, mission, kind);
}
void GameNetDelegate::CS_buy_faerie_times(int gate, int mission, int kind) { request(1044, gate, mission, kind); }
void GameNetDelegate::CS_buy_mission_recommend(int gate, int mission, int kind, int index) {
    request(1170, gate, mission, kind, index);
}

// Arena, skills and rankings
void GameNetDelegate::CS_Arena_Enter() { request(1060); }
void GameNetDelegate::CS_Arena_Rand_competitor(int count) { request(1061, count); }
void GameNetDelegate::CS_Arena_Start_Pk(int userId, const std::vector<int>& clothIds, const std::vector<int>& further) {
    request(1062, userId, clothIds, further);
}
void GameNetDelegate::CS_arena_get_cur_subject_info() { request(1063); }
void GameNetDelegate::CS_Equip_Skill(const std::vector<int>& skillIds, const std::vector<int>& slots) {
    request(1051, skillIds, slots);
}
void GameNetDelegate::CS_Skill_Level_Up(int skillId) { request(1052, skillId); }
void GameNetDelegate::CS_Skill_Upgrade(int skillId) { request(1053, skillId); }
void GameNetDelegate::CS_Cache_Get_Rank(int key, int member) { request(1021, key, member); }
void GameNetDelegate::CS_Cache_Get_Common_Rank_List(int type, int start, int end, int subType) {
    request(1100, type, start, end, subType);
}

// Chat, friends and mail. The three kinds of public chat share a command.
constexpr int kHorn = 1, kPrivate = 2, kWorld = 3;
constexpr int kEverybody = 0;
void GameNetDelegate::CS_Horn_Chat(const std::string& text, int messageType) {
    request(1014, kHorn, kEverybody, text, messageType);
}
void GameNetDelegate::CS_World_Chat(const std::string& text, int messageType) {
    request(1014, kWorld, kEverybody, text, messageType);
}
void GameNetDelegate::CS_Private_Chat(int receiver, const std::string& text, int messageType) {
    request(1014, kPrivate, receiver, text, messageType);
}
void GameNetDelegate::CS_Friend_Chat(int receiver, const std::string& text, int messageType) {
    request(1084, receiver, text, messageType);
}
void GameNetDelegate::CS_Home_Chat(const std::string& text, int messageType) { request(10015, text, messageType); }
void GameNetDelegate::CS_Public_Scene_Chat(const std::string& text, int messageType) {
    request(12007, text, messageType);
}
void GameNetDelegate::CS_Get_Friend_List(int type, bool openLayer) { request(1090, type, openLayer); }
void GameNetDelegate::CS_Req_Add_Friend(int userId) { request(1080, userId); }
void GameNetDelegate::CS_Deal_With_Req_Add_Friend(int requester, int answer, const std::string& messageId) {
    request(1082, requester, answer, messageId);
}
void GameNetDelegate::CS_Push_Friend() { request(1086); }
void GameNetDelegate::CS_Manage_Friend_Relationship(int operation, const std::vector<int>& userIds) {
    request(1089, operation, userIds);
}
void GameNetDelegate::CS_Get_Tms_For_Send_Vp(int friendId) { request(1092, friendId); }
void GameNetDelegate::CS_send_mail(int friendId) { request(1028, friendId); }
void GameNetDelegate::CS_get_mail_list() { request(1029); }
void GameNetDelegate::CS_get_a_mail(int mailId) { request(1030, mailId); }
void GameNetDelegate::CS_get_mail_accessory(int operation, int mailId) { request(1031, operation, mailId); }
void GameNetDelegate::CS_del_mail(const std::vector<int>& mailIds) { request(1032, mailIds); }

// Couples
void GameNetDelegate::CS_Req_Jion_Cp(int userId, const std::string& nick) { request(1093, userId, nick); }
void GameNetDelegate::CS_Deal_With_Req_Cp(int answer, const std::vector<int>& requesters,
                                          const std::vector<std::string>& messageIds) {
    request(1094, answer, requesters, messageIds);
}
void GameNetDelegate::CS_Dismiss_Cp_Relate(int partner) { request(1096, partner); }
void GameNetDelegate::CS_get_user_encounter_info() { request(1155); }
void GameNetDelegate::CS_set_wish(const std::string& wish) { request(1152, wish); }
void GameNetDelegate::CS_set_label(const std::vector<int>& labels) { request(1153, labels); }
void GameNetDelegate::CS_player_search_user_by_label() { request(1154); }
void GameNetDelegate::CS_search_user_encounter_info(int type, int userId, const std::string& nick) {
    request(1206, type, userId, nick);
}
void GameNetDelegate::CS_Give_Item_To_Cp(int item, int count) { request(1114, item, count); }
void GameNetDelegate::CS_Cp_Value_Require_Prize(int level) { request(1213, level); }

// Common data, profiles and daily things
void GameNetDelegate::CS_OnLine_Get_Comment_Data(int kind, const std::vector<int>& keys) { request(1007, kind, keys); }
void GameNetDelegate::CS_Online_Set_Comment_Data(const std::map<int, int>& values) { request(1008, values); }
void GameNetDelegate::CS_Get_Player_Common_Data(int userId, const std::vector<int>& keys, int extra) {
    request(1098, userId, keys, extra);
}
void GameNetDelegate::CS_Sign_Up(int type) { request(1142, type); }
void GameNetDelegate::CS_get_daily_power(int period) { request(1209, period); }
void GameNetDelegate::CS_get_pay_reward(int type, int extra) { request(1210, type, extra); }
void GameNetDelegate::CS_Get_Player_Info(int userId, int tag) { Clip_Get_Players_Info({userId}, tag); }
void GameNetDelegate::CS_Get_Players_Info(const std::vector<int>& userIds, int tag) { request(1024, userIds, tag); }
void GameNetDelegate::Clip_Get_Players_Info(const std::vector<int>& userIds, int tag) {
    constexpr std::ptrdiff_t kMostAtOnce = 15;
    for (auto first = userIds.begin(); first != userIds.end();) {
        auto last = first + std::min(kMostAtOnce, userIds.end() - first);
        CS_Get_Players_Info({first, last}, tag);
        first = last;
    }
}
void GameNetDelegate::CS_Get_Userid_By_Nick(const std::string& nick, int tag) { request(1212, nick, tag); }
void GameNetDelegate::CS_get_title_list() { request(1046); }
void GameNetDelegate::CS_Set_Greeting(const std::string& greeting) { request(1130, greeting); }
void GameNetDelegate::CS_set_Birthday(int birthday) { request(1131, birthday); }
void GameNetDelegate::CS_set_title(int title) { request(1132, title); }
void GameNetDelegate::CS_set_nickname(const std::string& nick) { request(1133, nick); }
void GameNetDelegate::CS_Set_Steward_Nick(const std::string& nick) { request(1134, nick); }

// Town and its people
void GameNetDelegate::CS_Public_Scene_Enter(int map) { request(1150, map); }
void GameNetDelegate::CS_Public_Scene_Leave() { request(12000); }
void GameNetDelegate::CS_Public_Scene_Walk(int x, int y) { request(12002, x, y); }
void GameNetDelegate::CS_Public_Scene_Interactive(int target, int extra, int operation) {
    request(1151, target, extra, operation);
}
void GameNetDelegate::CS_Change_Scene_Copy(int copy) { request(12010, copy); }
void GameNetDelegate::CS_Get_Scene_Copy_List() { request(12009); }
void GameNetDelegate::CS_Get_Scene_Map_Users() { request(12011); }
void GameNetDelegate::CS_Public_Scene_Get_Points() { request(12013); }
void GameNetDelegate::CS_Public_Scene_Treasure_Hunt(int map, int point) { request(1157, map, point); }
void GameNetDelegate::CS_get_npc_love_infos() { request(1035); }
void GameNetDelegate::CS_add_npc_love_value_by_send_gift(int npc, const std::vector<int>& itemIds,
                                                         const std::vector<int>& counts) {
    request(1036, npc, itemIds, counts);
}
void GameNetDelegate::CS_add_npc_love_value_by_inviate_npc(int npc) { request(1037, npc); }
void GameNetDelegate::CS_get_reward_npc_love(int npc, int item) { request(1113, npc, item); }
