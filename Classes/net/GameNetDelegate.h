#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "Classes/net/CCNetDelegate.h"
#include "Classes/net/YVSDK.h"
#include "engine/base/Method.h"

class Array;
class Node;
class commonSetting;
class furnitureItemDetail;

// The game's connection to its servers: cuts what arrives into packets, offers them to the scripts and hands replies to
// their handlers; keeps reconnecting when the line breaks; and has a method for every request that native code can
// make. Replies change the game's state by themselves: see NC_Notification.
class GameNetDelegate : public CCNetDelegate,
                        public YVSDK::YVListern::YVLoginListern,
                        public YVSDK::YVListern::YVReConnectListern,
                        public YVSDK::YVListern::YVNetWorkSateListern {
public:
    static GameNetDelegate* sharedDelegate();

    // --- Connecting. False, and a toast, when the host isn't known to the name service.
    bool connectWithHost(const std::string& host, int port);
    bool connectWithIPAndPort(const std::string& ip, int port,
                              int server);  // server: see MyTools::sc_nowServer, 0 leaves it
    void getOnlineInfo();                   // asks where the chosen online server is
    void enterOnLine() { getOnlineInfo(); }

    // --- Back to the login
    void warnToRestartGame();  // asks the player: login, or try on?
    void restartGame();
    void restartGamePassivity();  // without closing the connection
    void continueConnect();
    void warnSelienceFail(const std::string& reason);
    void selienceLogin(int /*step*/) { warnToRestartGame(); }
    void showKickedOut(const std::string& reason);
    void normalEnterGame();  // closes a dialog that only tells something
    void resetReconnecting() { attempts_ = 0; }
    int specialVerifyStep = 0;

    // --- Packets
    void onMessageReceived(CCBuffer& bytes) override;
    int nextSequence() { return ++sequence_; }
    void queuePacket(int cmd, std::string packet);
    static std::string errorText(int code);
    void showRetError(int code);  // what a reply's result code means, as a toast or a shop panel
    void showRetError(int code, int cmd);
    void removeLoadingLayer(unsigned cmd, unsigned seq);

    // --- What the connection and the voice kit tell
    void onConnected() override;
    void onConnectTimeout() override { onDisconnected(); }
    void onDisconnected() override;
    void onExceptionCaught(CCSocketStatus status) override;
    void onLoginListern(YVSDK::CPLoginResponce* response) override;
    void onReConnectListern(YVSDK::ReconnectionNotify* notice) override;
    void onNetWorkSateListern(YVSDK::NetWorkStateNotify* notice) override;

    // --- Requests: session
    void CS_Session_Login(const std::string& accountId, const std::string& session);
    void CS_Create_Role(int sex, const std::string& nick, int serverId);
    void CS_Get_RandomName();
    void CS_Get_Online_Info(int serverId);
    void CS_Enter_Srv(int userId, const std::string& session, int serverId);
    void CS_Relogin(int userId);
    void CS_Normal_Leave_Svr();
    void CS_Add_Items(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void CS_Special_Account_Verify(int ignored);

    // Homes
    void CS_Home_Enter(int userId, int room, int password);
    void CS_CP_Home_Enter(int userId, int password);
    void CS_Home_leave();
    void CS_Home_Walk(int x, int y);
    void CS_Home_Interactive(const furnitureItemDetail* furniture, int extra, int operation, int bubble);
    void CS_Home_Get_Home_Info(int userId);
    void CS_Home_Set_Info(int room, const std::string& name, int password);
    void CS_Home_Get_User_list();
    void CS_Home_Add_Popularity(int userId, int room);
    void CS_Home_Get_Home_list();
    void CS_HomePX_Get_Users_Num(const std::vector<int>& userIds);
    void CS_Home_Save_Furniture(const Array* changed, const Array* added);  // of furnitureItemDetail; null: none
    void CS_CP_Home_Save_Furniture(const Array* changed, const Array* added);
    void CS_Move_CP_Home_Furniture();
    void CS_Home_Buy_Room(int room);
    void CS_Home_Expand();
    void CS_Set_Default_Room(int room);
    void CS_Select_Default_Room(int room);

    // Courtyard, message board and flowers
    void CS_Courtyard_enter(int userId);
    void CS_Courtyard_leave();
    void CS_Courtyard_plant(int pot, int seed);
    void CS_Courtyard_harvest(int pot, int kind, int price);
    void CS_Courtyard_wish(int pot, int seed);
    void CS_add_Courtyard_plant_pot();
    void CS_get_Courtyard_plant_list();
    void CS_rand_Courtyard();
    void CS_Get_Message(int type);
    void CS_give_flower(int userId);
    void CS_get_give_flower();
    void CS_Harvest_Flower(int room, int position);
    void CS_Home_Cultivate_Flower(int room);

    // Clothes, shops and rewards
    void CS_Set_Cloth_State(int wearer, const std::vector<int>& puttingOn, const std::vector<int>& takingOff);
    void CS_Buy_Product(int product, int count, int kind);
    void CS_get_gashon(int product);
    void CS_Cloth_produce_item(int item, int kind);
    void CS_Cloth_decompose_item(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void CS_Get_Reward(int event, int kind);
    void CS_vip_buy_privilege(int privilege);
    void CS_Get_Free_Item(int index);

    // Missions
    void CS_Mission_CheckPoint_Grade(int gate, int mission, int kind, const std::set<int>& clothIds);
    void CS_Mission_Normal_Challenge(int gate, int kind, int mission);
    void CS_Mission_CheckPoint_Clearnout(int sweeps, int gate, int kind, int mission);
    void CS_Mission_Get_S_Reward(int gate, int stars);
    void CS_checkpoint_get_level_reward(int gate, int mission, int kind);
    void CS_buy_faerie_times(int gate, int mission, int kind);
    void CS_buy_mission_recommend(int gate, int mission, int kind, int index);

    // Arena, skills and rankings
    void CS_Arena_Enter();
    void CS_Arena_Rand_competitor(int count);
    void CS_Arena_Start_Pk(int userId, const std::vector<int>& clothIds, const std::vector<int>& further);
    void CS_arena_get_cur_subject_info();
    void CS_Equip_Skill(const std::vector<int>& skillIds, const std::vector<int>& slots);
    void CS_Skill_Level_Up(int skillId);
    void CS_Skill_Upgrade(int skillId);
    void CS_Cache_Get_Rank(int key, int member);
    void CS_Cache_Get_Common_Rank_List(int type, int start, int end, int subType);

    // Chat, friends and mail
    void CS_Horn_Chat(const std::string& text, int messageType);
    void CS_World_Chat(const std::string& text, int messageType);
    void CS_Private_Chat(int receiver, const std::string& text, int messageType);
    void CS_Friend_Chat(int receiver, const std::string& text, int messageType);
    void CS_Home_Chat(const std::string& text, int messageType);
    void CS_Public_Scene_Chat(const std::string& text, int messageType);
    void CS_Get_Friend_List(int type = 0, bool openLayer = true);
    void CS_Req_Add_Friend(int userId);
    void CS_Deal_With_Req_Add_Friend(int requester, int answer, const std::string& messageId);
    void CS_Push_Friend();
    void CS_Manage_Friend_Relationship(int operation, const std::vector<int>& userIds);
    void CS_Get_Tms_For_Send_Vp(int friendId);
    void CS_send_mail(int friendId);
    void CS_get_mail_list();
    void CS_get_a_mail(int mailId);
    void CS_get_mail_accessory(int operation, int mailId);
    void CS_del_mail(const std::vector<int>& mailIds);

    // Couples
    void CS_Req_Jion_Cp(int userId, const std::string& nick);
    void CS_Deal_With_Req_Cp(int answer, const std::vector<int>& requesters,
                             const std::vector<std::string>& messageIds);
    void CS_Dismiss_Cp_Relate(int partner);
    void CS_get_user_encounter_info();
    void CS_set_wish(const std::string& wish);
    void CS_set_label(const std::vector<int>& labels);
    void CS_player_search_user_by_label();
    void CS_search_user_encounter_info(int type, int userId, const std::string& nick);
    void CS_Give_Item_To_Cp(int item, int count);
    void CS_Cp_Value_Require_Prize(int level);

    // Common data, profiles and daily things
    void CS_OnLine_Get_Comment_Data(int kind, const std::vector<int>& keys);
    void CS_Online_Set_Comment_Data(const std::map<int, int>& values);
    void CS_Get_Player_Common_Data(int userId, const std::vector<int>& keys, int extra);
    void CS_Sign_Up(int type);
    void CS_get_daily_power(int period);
    void CS_get_pay_reward(int type, int extra);
    // The reply carries the tag back, and its handler acts by it.
    void CS_Get_Player_Info(int userId, int tag);
    void CS_Get_Players_Info(const std::vector<int>& userIds, int tag);
    void Clip_Get_Players_Info(const std::vector<int>& userIds, int tag);  // in batches that the server accepts
    void CS_Get_Userid_By_Nick(const std::string& nick, int tag);
    void CS_get_title_list();
    void CS_Set_Greeting(const std::string& greeting);
    void CS_set_Birthday(int birthday);
    void CS_set_title(int title);
    void CS_set_nickname(const std::string& nick);
    void CS_Set_Steward_Nick(const std::string& nick);

    // Town and its people
    void CS_Public_Scene_Enter(int map);
    void CS_Public_Scene_Leave();
    void CS_Public_Scene_Walk(int x, int y);
    void CS_Public_Scene_Interactive(int target, int extra, int operation);
    void CS_Change_Scene_Copy(int copy);
    void CS_Get_Scene_Copy_List();
    void CS_Get_Scene_Map_Users();
    void CS_Public_Scene_Get_Points();
    void CS_Public_Scene_Treasure_Hunt(int map, int point);
    void CS_get_npc_love_infos();
    void CS_add_npc_love_value_by_send_gift(int npc, const std::vector<int>& itemIds, const std::vector<int>& counts);
    void CS_add_npc_love_value_by_inviate_npc(int npc);
    void CS_get_reward_npc_love(int npc, int item);

private:
    void attemptToConnect(float);
    void findAnotherLoginServer();
    void startReconnecting();
    void stopReconnecting();
    void ask(const std::string& text, const Method<Node*>& accept, const Method<Node*>& cancel, int fontSize,
             bool closesOnOutsideTap);
    void closeQuestion();

    void storeBuffer(const CCBuffer& bytes);
    int checkHaveComplectMessage();  // its length, or 0
    void handleMessage(std::string& packet);
    void handleError(int cmd, int ret, bool showToast);
    void cleanMessageStore();

    CCBuffer store_;  // what arrived and isn't handled yet
    int sequence_ = 0;
    int attempts_ = 0;                         // to reconnect, since the last time that the server took us back
    Weak<commonSetting> question_;             // whether to go back to the login; nothing reconnects meanwhile
    std::optional<std::string> kickedOutFor_;  // until the restart: no connection is made again
};
