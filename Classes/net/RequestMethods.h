#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

class Array;
class furnitureItemDetail;

// A method for each request that native code can make:  server().CS_Buy_Product(product, 1, 0);
//
// They answer whether it went out: see BaseRequestMsg. If not, nothing has changed, and a control that has asked for it
// does nothing more.
class RequestMethods {
public:
    // Session
    bool CS_Session_Login(const std::string& accountId, const std::string& session);
    bool CS_Create_Role(int sex, const std::string& nick, int serverId);
    bool CS_Get_RandomName();
    bool CS_Get_Online_Info(int serverId);
    bool CS_Enter_Srv(int userId, const std::string& session, int serverId);
    bool CS_Relogin(int userId);
    bool CS_Normal_Leave_Svr();
    bool CS_Add_Items(const std::vector<int>& itemIds, const std::vector<int>& counts);
    bool CS_Special_Account_Verify(int ignored);

    // Homes
    bool CS_Home_Enter(int userId, int room, int password);
    bool CS_CP_Home_Enter(int userId, int password);
    bool CS_Home_leave();
    bool CS_Home_Walk(int x, int y);
    bool CS_Home_Interactive(const furnitureItemDetail* furniture, int extra, int operation, int bubble);
    bool CS_Home_Get_Home_Info(int userId);
    bool CS_Home_Set_Info(int room, const std::string& name, int password);
    bool CS_Home_Get_User_list();
    bool CS_Home_Add_Popularity(int userId, int room);
    bool CS_Home_Get_Home_list();
    bool CS_HomePX_Get_Users_Num(const std::vector<int>& userIds);
    bool CS_Home_Save_Furniture(const Array* changed, const Array* added);  // of furnitureItemDetail; null: none
    bool CS_CP_Home_Save_Furniture(const Array* changed, const Array* added);
    bool CS_Move_CP_Home_Furniture();
    bool CS_Home_Buy_Room(int room);
    bool CS_Home_Expand();
    bool CS_Set_Default_Room(int room);
    bool CS_Select_Default_Room(int room);

    // Courtyard, message board and flowers
    bool CS_Courtyard_enter(int userId);
    bool CS_Courtyard_leave();
    bool CS_Courtyard_plant(int pot, int seed);
    bool CS_Courtyard_harvest(int pot, int price, int early);
    bool CS_Courtyard_wish(int pot, int seed);
    bool CS_add_Courtyard_plant_pot();
    bool CS_get_Courtyard_plant_list();
    bool CS_rand_Courtyard();
    bool CS_Get_Message(int type);
    bool CS_give_flower(int userId);
    bool CS_get_give_flower();
    bool CS_Harvest_Flower(int room, int position);
    bool CS_Home_Cultivate_Flower(int room);

    // Clothes, shops and rewards
    bool CS_Set_Cloth_State(int wearer, const std::vector<int>& puttingOn, const std::vector<int>& takingOff);
    bool CS_Buy_Product(int product, int count, int kind);
    bool CS_get_gashon(int product);
    bool CS_Cloth_produce_item(int item, int kind);
    bool CS_Cloth_decompose_item(const std::vector<int>& itemIds, const std::vector<int>& counts);
    bool CS_Get_Reward(int event, int kind);
    bool CS_vip_buy_privilege(int privilege);
    bool CS_Get_Free_Item(int index);

    // Missions
    bool CS_Mission_CheckPoint_Grade(int gate, int mission, int kind, const std::set<int>& clothIds);
    bool CS_Mission_Normal_Challenge(int gate, int kind, int mission);
    bool CS_Mission_CheckPoint_Clearnout(int sweeps, int gate, int kind, int mission);
    bool CS_Mission_Get_S_Reward(int gate, int stars);
    bool CS_checkpoint_get_level_reward(int gate, int mission, int kind);
    bool CS_buy_faerie_times(int gate, int mission, int kind);
    bool CS_buy_mission_recommend(int gate, int mission, int kind, int index);

    // Arena, skills and rankings
    bool CS_Arena_Enter();
    bool CS_Arena_Rand_competitor(int count);
    bool CS_Arena_Start_Pk(int userId, const std::vector<int>& clothIds, const std::vector<int>& further);
    bool CS_arena_get_cur_subject_info();
    bool CS_Equip_Skill(const std::vector<int>& skillIds, const std::vector<int>& slots);
    bool CS_Skill_Level_Up(int skillId);
    bool CS_Skill_Upgrade(int skillId);
    bool CS_Cache_Get_Rank(int key, int member);
    bool CS_Cache_Get_Common_Rank_List(int type, int start, int end, int subType);

    // Chat, friends and mail
    bool CS_Horn_Chat(const std::string& text, int messageType);
    bool CS_World_Chat(const std::string& text, int messageType);
    bool CS_Private_Chat(int receiver, const std::string& text, int messageType);
    bool CS_Friend_Chat(int receiver, const std::string& text, int messageType);
    bool CS_Home_Chat(const std::string& text, int messageType);
    bool CS_Public_Scene_Chat(const std::string& text, int messageType);
    bool CS_Get_Friend_List(int type = 0, bool openLayer = true);
    bool CS_Req_Add_Friend(int userId);
    bool CS_Deal_With_Req_Add_Friend(int requester, int answer, const std::string& messageId);
    bool CS_Push_Friend();
    bool CS_Manage_Friend_Relationship(int operation, const std::vector<int>& userIds);
    bool CS_Get_Tms_For_Send_Vp(int friendId);
    bool CS_send_mail(int friendId);
    bool CS_get_mail_list();
    bool CS_get_a_mail(int mailId);
    bool CS_get_mail_accessory(int operation, int mailId);
    bool CS_del_mail(const std::vector<int>& mailIds);

    // Couples
    bool CS_Req_Jion_Cp(int userId, const std::string& nick);
    bool CS_Deal_With_Req_Cp(int answer, const std::vector<int>& requesters,
                             const std::vector<std::string>& messageIds);
    bool CS_Dismiss_Cp_Relate(int partner);
    bool CS_get_user_encounter_info();
    bool CS_set_wish(const std::string& wish);
    bool CS_set_label(const std::vector<int>& labels);
    bool CS_player_search_user_by_label();
    bool CS_search_user_encounter_info(int type, int userId, const std::string& nick);
    bool CS_Give_Item_To_Cp(int item, int count);
    bool CS_Cp_Value_Require_Prize(int level);

    // Common data, profiles and daily things
    bool CS_OnLine_Get_Comment_Data(int kind, const std::vector<int>& keys);
    bool CS_Online_Set_Comment_Data(const std::map<int, int>& values);
    bool CS_Get_Player_Common_Data(int userId, const std::vector<int>& keys, int extra);
    bool CS_Sign_Up(int type);
    bool CS_get_daily_power(int period);
    bool CS_get_pay_reward(int type, int extra);
    // The reply carries the tag back, and its handler acts by it.
    bool CS_Get_Player_Info(int userId, int tag);
    bool CS_Get_Players_Info(const std::vector<int>& userIds, int tag);
    void Clip_Get_Players_Info(const std::vector<int>& userIds, int tag);  // in batches that the server accepts
    bool CS_Get_Userid_By_Nick(const std::string& nick, int tag);
    bool CS_get_title_list();
    bool CS_Set_Greeting(const std::string& greeting);
    bool CS_set_Birthday(int birthday);
    bool CS_set_title(int title);
    bool CS_set_nickname(const std::string& nick);
    bool CS_Set_Steward_Nick(const std::string& nick);

    // Town and its people
    bool CS_Public_Scene_Enter(int map);
    bool CS_Public_Scene_Leave();
    bool CS_Public_Scene_Walk(int x, int y);
    bool CS_Public_Scene_Interactive(int target, int extra, int operation);
    bool CS_Change_Scene_Copy(int copy);
    bool CS_Get_Scene_Copy_List();
    bool CS_Get_Scene_Map_Users();
    bool CS_Public_Scene_Get_Points();
    bool CS_Public_Scene_Treasure_Hunt(int map, int point);
    bool CS_get_npc_love_infos();
    bool CS_add_npc_love_value_by_send_gift(int npc, const std::vector<int>& itemIds, const std::vector<int>& counts);
    bool CS_add_npc_love_value_by_inviate_npc(int npc);
    bool CS_get_reward_npc_love(int npc, int item);
};
