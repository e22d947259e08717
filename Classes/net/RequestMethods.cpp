// The requests, each with its command and what its builder needs: see NC_Notification.
#include <algorithm>

#include "Classes/net/BaseRequestMsg.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "Classes/net/cmd/Arena.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Couples.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Friends.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Mail.h"
#include "Classes/net/cmd/Mission.h"
#include "Classes/net/cmd/Npcs.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/net/cmd/Town.h"
#include "online.pb.h"

template <class... Values>
static bool request(int cmd, const Values&... values) {
    return NC_Notification::notifyNC("CS", cmd, values...);
}

// Session
bool RequestMethods::CS_Session_Login(const std::string& accountId, const std::string& session) {
    return request(cmd::kLogin, accountId, session);
}
bool RequestMethods::CS_Create_Role(int sex, const std::string& nick, int serverId) {
    return request(cmd::kCreateRole, sex, nick, serverId);
}
bool RequestMethods::CS_Get_RandomName() { return request(cmd::kSuggestNicks); }
bool RequestMethods::CS_Get_Online_Info(int serverId) { return request(cmd::kFindOnlineServer, serverId); }
bool RequestMethods::CS_Enter_Srv(int userId, const std::string& session, int serverId) {
    server().numberAnew();
    return request(cmd::kEnterServer, userId, session, serverId);
}
bool RequestMethods::CS_Relogin(int userId) { return request(cmd::kRelogin, userId); }
bool RequestMethods::CS_Normal_Leave_Svr() { return request(cmd::kLeaveServer); }
bool RequestMethods::CS_Add_Items(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    return request(cmd::kAddItems, itemIds, counts);
}
bool RequestMethods::CS_Special_Account_Verify(int) {
    return BaseRequestMsg(cmd::kVerifyAccount, onlineproto::cs_special_account_verify()).sendMessage();
}

// Homes
bool RequestMethods::CS_Home_Enter(int userId, int room, int password) {
    return request(cmd::kEnterHome, userId, room, password);
}
bool RequestMethods::CS_CP_Home_Enter(int userId, int password) {
    return request(cmd::kEnterCoupleHome, userId, password);
}
bool RequestMethods::CS_Home_leave() { return request(cmd::kLeaveHome); }
bool RequestMethods::CS_Home_Walk(int x, int y) { return request(cmd::kWalkAtHome, x, y); }
bool RequestMethods::CS_Home_Interactive(const furnitureItemDetail* furniture, int extra, int operation, int bubble) {
    return request(cmd::kUseFurniture, furniture, extra, operation, bubble);
}
bool RequestMethods::CS_Home_Get_Home_Info(int userId) { return request(cmd::kGetHomeInfo, userId); }
bool RequestMethods::CS_Home_Set_Info(int room, const std::string& name, int password) {
    return request(cmd::kSetHomeInfo, room, name, password);
}
bool RequestMethods::CS_Home_Get_User_list() { return request(cmd::kGetRoomUsers); }
bool RequestMethods::CS_Home_Add_Popularity(int userId, int room) { return request(cmd::kLikeHome, userId, room); }
bool RequestMethods::CS_Home_Get_Home_list() { return request(cmd::kGetHomes); }
bool RequestMethods::CS_HomePX_Get_Users_Num(const std::vector<int>& userIds) {
    return request(cmd::kCountHomeUsers, userIds);
}
bool RequestMethods::CS_Home_Save_Furniture(const Array* changed, const Array* added) {
    return request(cmd::kSaveFurniture, changed, added);
}
bool RequestMethods::CS_CP_Home_Save_Furniture(const Array* changed, const Array* added) {
    return request(cmd::kSaveCoupleFurniture, changed, added);
}
bool RequestMethods::CS_Move_CP_Home_Furniture() { return request(cmd::kDecorateCoupleHome); }
bool RequestMethods::CS_Home_Buy_Room(int room) { return request(cmd::kBuyRoom, room); }
bool RequestMethods::CS_Home_Expand() { return request(cmd::kExpandHome); }
bool RequestMethods::CS_Set_Default_Room(int room) { return request(cmd::kSetDefaultRoom, room); }
bool RequestMethods::CS_Select_Default_Room(int room) { return request(cmd::kChooseFirstRoom, room); }

// Courtyard, message board and flowers
bool RequestMethods::CS_Courtyard_enter(int userId) { return request(cmd::kEnterCourtyard, userId); }
bool RequestMethods::CS_Courtyard_leave() { return request(cmd::kLeaveCourtyard); }
bool RequestMethods::CS_Courtyard_plant(int pot, int seed) { return request(cmd::kPlant, pot, seed); }
bool RequestMethods::CS_Courtyard_harvest(int pot, int price, int early) {
    return request(cmd::kHarvest, pot, price, early);
}
bool RequestMethods::CS_Courtyard_wish(int pot, int seed) { return request(cmd::kWish, pot, seed); }
bool RequestMethods::CS_add_Courtyard_plant_pot() { return request(cmd::kAddPot); }
bool RequestMethods::CS_get_Courtyard_plant_list() { return request(cmd::kGetPlants); }
bool RequestMethods::CS_rand_Courtyard() { return request(cmd::kFindCourtyard); }
bool RequestMethods::CS_Get_Message(int type) { return request(cmd::kGetMessages, type); }
bool RequestMethods::CS_give_flower(int userId) { return request(cmd::kGiveFlower, userId); }
bool RequestMethods::CS_get_give_flower() { return request(cmd::kGetGivenFlowers); }
bool RequestMethods::CS_Harvest_Flower(int room, int position) { return request(cmd::kPickFlower, room, position); }
bool RequestMethods::CS_Home_Cultivate_Flower(int room) { return request(cmd::kFeedFlower, room); }

// Clothes, shops and rewards
bool RequestMethods::CS_Set_Cloth_State(int wearer, const std::vector<int>& puttingOn,
                                        const std::vector<int>& takingOff) {
    return request(cmd::kChangeClothes, wearer, puttingOn, takingOff);
}
bool RequestMethods::CS_Buy_Product(int product, int count, int kind) {
    return request(cmd::kBuyProduct, product, count, kind);
}
bool RequestMethods::CS_get_gashon(int product) { return request(cmd::kDrawCapsule, product); }
bool RequestMethods::CS_Cloth_produce_item(int item, int kind) { return request(cmd::kMakeCloth, item, kind); }
bool RequestMethods::CS_Cloth_decompose_item(const std::vector<int>& itemIds, const std::vector<int>& counts) {
    return request(cmd::kDecomposeClothes, itemIds, counts);
}
bool RequestMethods::CS_Get_Reward(int event, int kind) { return request(cmd::kTakeReward, event, kind); }
bool RequestMethods::CS_vip_buy_privilege(int privilege) { return request(cmd::kBuyPrivilege, privilege); }
bool RequestMethods::CS_Get_Free_Item(int index) { return request(cmd::kTakeFreeItem, index); }

// Missions
bool RequestMethods::CS_Mission_CheckPoint_Grade(int gate, int mission, int kind, const std::set<int>& clothIds) {
    return request(cmd::kGradeMission, gate, mission, kind, clothIds);
}
bool RequestMethods::CS_Mission_Normal_Challenge(int gate, int kind, int mission) {
    return request(cmd::kBeginMission, gate, kind, mission);
}
bool RequestMethods::CS_Mission_CheckPoint_Clearnout(int sweeps, int gate, int kind, int mission) {
    return request(cmd::kSweepMission, sweeps, gate, kind, mission);
}
bool RequestMethods::CS_Mission_Get_S_Reward(int gate, int stars) { return request(cmd::kTakeStarReward, gate, stars); }
bool RequestMethods::CS_checkpoint_get_level_reward(int gate, int mission, int kind) {
    return request(cmd::kTakePassingReward, gate, mission, kind);
}
bool RequestMethods::CS_buy_faerie_times(int gate, int mission, int kind) {
    return request(cmd::kBuyMissionTries, gate, mission, kind);
}
bool RequestMethods::CS_buy_mission_recommend(int gate, int mission, int kind, int index) {
    return request(cmd::kUnlockRecommended, gate, mission, kind, index);
}

// Arena, skills and rankings
bool RequestMethods::CS_Arena_Enter() { return request(cmd::kEnterArena); }
bool RequestMethods::CS_Arena_Rand_competitor(int count) { return request(cmd::kFindOpponents, count); }
bool RequestMethods::CS_Arena_Start_Pk(int userId, const std::vector<int>& clothIds, const std::vector<int>& further) {
    return request(cmd::kDuel, userId, clothIds, further);
}
bool RequestMethods::CS_arena_get_cur_subject_info() { return request(cmd::kGetArenaSubject); }
bool RequestMethods::CS_Equip_Skill(const std::vector<int>& skillIds, const std::vector<int>& slots) {
    return request(cmd::kEquipSkills, skillIds, slots);
}
bool RequestMethods::CS_Skill_Level_Up(int skillId) { return request(cmd::kLevelUpSkill, skillId); }
bool RequestMethods::CS_Skill_Upgrade(int skillId) { return request(cmd::kUpgradeSkill, skillId); }
bool RequestMethods::CS_Cache_Get_Rank(int key, int member) { return request(cmd::kGetRank, key, member); }
bool RequestMethods::CS_Cache_Get_Common_Rank_List(int type, int start, int end, int subType) {
    return request(cmd::kGetRanking, type, start, end, subType);
}

// Chat, friends and mail. The three kinds of public chat share a command.
constexpr int kEverybody = 0;
bool RequestMethods::CS_Horn_Chat(const std::string& text, int messageType) {
    return request(cmd::kChat, chat::kHorn, kEverybody, text, messageType);
}
bool RequestMethods::CS_World_Chat(const std::string& text, int messageType) {
    return request(cmd::kChat, chat::kWorld, kEverybody, text, messageType);
}
bool RequestMethods::CS_Private_Chat(int receiver, const std::string& text, int messageType) {
    return request(cmd::kChat, chat::kPrivate, receiver, text, messageType);
}
bool RequestMethods::CS_Friend_Chat(int receiver, const std::string& text, int messageType) {
    return request(cmd::kChatWithFriend, receiver, text, messageType);
}
bool RequestMethods::CS_Home_Chat(const std::string& text, int messageType) {
    return request(cmd::kChatAtHome, text, messageType);
}
bool RequestMethods::CS_Public_Scene_Chat(const std::string& text, int messageType) {
    return request(cmd::kChatInTown, text, messageType);
}
bool RequestMethods::CS_Get_Friend_List(int type, bool openLayer) { return request(cmd::kGetFriends, type, openLayer); }
bool RequestMethods::CS_Req_Add_Friend(int userId) { return request(cmd::kAskFriend, userId); }
bool RequestMethods::CS_Deal_With_Req_Add_Friend(int requester, int answer, const std::string& messageId) {
    return request(cmd::kAnswerFriend, requester, answer, messageId);
}
bool RequestMethods::CS_Push_Friend() { return request(cmd::kRecommendFriends); }
bool RequestMethods::CS_Manage_Friend_Relationship(int operation, const std::vector<int>& userIds) {
    return request(cmd::kManageFriends, operation, userIds);
}
bool RequestMethods::CS_Get_Tms_For_Send_Vp(int friendId) { return request(cmd::kGetStaminaTime, friendId); }
bool RequestMethods::CS_send_mail(int friendId) { return request(cmd::kSendMail, friendId); }
bool RequestMethods::CS_get_mail_list() { return request(cmd::kGetMails); }
bool RequestMethods::CS_get_a_mail(int mailId) { return request(cmd::kReadMail, mailId); }
bool RequestMethods::CS_get_mail_accessory(int operation, int mailId) {
    return request(cmd::kTakeAttachments, operation, mailId);
}
bool RequestMethods::CS_del_mail(const std::vector<int>& mailIds) { return request(cmd::kDeleteMails, mailIds); }

// Couples
bool RequestMethods::CS_Req_Jion_Cp(int userId, const std::string& nick) {
    return request(cmd::kPropose, userId, nick);
}
bool RequestMethods::CS_Deal_With_Req_Cp(int answer, const std::vector<int>& requesters,
                                         const std::vector<std::string>& messageIds) {
    return request(cmd::kAnswerProposal, answer, requesters, messageIds);
}
bool RequestMethods::CS_Dismiss_Cp_Relate(int partner) { return request(cmd::kSeparate, partner); }
bool RequestMethods::CS_get_user_encounter_info() { return request(cmd::kGetOwnCard); }
bool RequestMethods::CS_set_wish(const std::string& wish) { return request(cmd::kSetWish, wish); }
bool RequestMethods::CS_set_label(const std::vector<int>& labels) { return request(cmd::kSetLabels, labels); }
bool RequestMethods::CS_player_search_user_by_label() { return request(cmd::kSearchByLabels); }
bool RequestMethods::CS_search_user_encounter_info(int type, int userId, const std::string& nick) {
    return request(cmd::kSearchPerson, type, userId, nick);
}
bool RequestMethods::CS_Give_Item_To_Cp(int item, int count) { return request(cmd::kGiveToPartner, item, count); }
bool RequestMethods::CS_Cp_Value_Require_Prize(int level) { return request(cmd::kTakeCoupleReward, level); }

// Common data, profiles and daily things
bool RequestMethods::CS_OnLine_Get_Comment_Data(int kind, const std::vector<int>& keys) {
    return request(cmd::kGetCommonData, kind, keys);
}
bool RequestMethods::CS_Online_Set_Comment_Data(const std::map<int, int>& values) {
    return request(cmd::kSetCommonData, values);
}
bool RequestMethods::CS_Get_Player_Common_Data(int userId, const std::vector<int>& keys, int extra) {
    return request(cmd::kGetCommonDataOf, userId, keys, extra);
}
bool RequestMethods::CS_Sign_Up(int type) { return request(cmd::kSignIn, type); }
bool RequestMethods::CS_get_daily_power(int period) { return request(cmd::kTakeDailyStamina, period); }
bool RequestMethods::CS_get_pay_reward(int type, int extra) { return request(cmd::kTakePaymentReward, type, extra); }
bool RequestMethods::CS_Get_Player_Info(int userId, int tag) { return CS_Get_Players_Info({userId}, tag); }
bool RequestMethods::CS_Get_Players_Info(const std::vector<int>& userIds, int tag) {
    return request(cmd::kGetProfiles, userIds, tag);
}
void RequestMethods::Clip_Get_Players_Info(const std::vector<int>& userIds, int tag) {
    constexpr std::ptrdiff_t kMostAtOnce = 15;
    for (auto first = userIds.begin(); first != userIds.end();) {
        auto last = first + std::min(kMostAtOnce, userIds.end() - first);
        CS_Get_Players_Info({first, last}, tag);
        first = last;
    }
}
bool RequestMethods::CS_Get_Userid_By_Nick(const std::string& nick, int tag) {
    return request(cmd::kFindByNick, nick, tag);
}
bool RequestMethods::CS_get_title_list() { return request(cmd::kGetTitles); }
bool RequestMethods::CS_Set_Greeting(const std::string& greeting) { return request(cmd::kSetGreeting, greeting); }
bool RequestMethods::CS_set_Birthday(int birthday) { return request(cmd::kSetBirthday, birthday); }
bool RequestMethods::CS_set_title(int title) { return request(cmd::kWearTitle, title); }
bool RequestMethods::CS_set_nickname(const std::string& nick) { return request(cmd::kSetNick, nick); }
bool RequestMethods::CS_Set_Steward_Nick(const std::string& nick) { return request(cmd::kSetHousekeeperNick, nick); }

// Town and its people
bool RequestMethods::CS_Public_Scene_Enter(int map) { return request(cmd::kEnterTown, map); }
bool RequestMethods::CS_Public_Scene_Leave() { return request(cmd::kLeaveTown); }
bool RequestMethods::CS_Public_Scene_Walk(int x, int y) { return request(cmd::kWalkInTown, x, y); }
bool RequestMethods::CS_Public_Scene_Interactive(int target, int extra, int operation) {
    return request(cmd::kInteractInTown, target, extra, operation);
}
bool RequestMethods::CS_Change_Scene_Copy(int copy) { return request(cmd::kChangeMapCopy, copy); }
bool RequestMethods::CS_Get_Scene_Copy_List() { return request(cmd::kGetMapCopies); }
bool RequestMethods::CS_Get_Scene_Map_Users() { return request(cmd::kCountMapUsers); }
bool RequestMethods::CS_Public_Scene_Get_Points() { return request(cmd::kGetDigPoints); }
bool RequestMethods::CS_Public_Scene_Treasure_Hunt(int map, int point) { return request(cmd::kDig, map, point); }
bool RequestMethods::CS_get_npc_love_infos() { return request(cmd::kGetNpcLove); }
bool RequestMethods::CS_add_npc_love_value_by_send_gift(int npc, const std::vector<int>& itemIds,
                                                        const std::vector<int>& counts) {
    return request(cmd::kGiveToNpc, npc, itemIds, counts);
}
bool RequestMethods::CS_add_npc_love_value_by_inviate_npc(int npc) { return request(cmd::kInviteNpc, npc); }
bool RequestMethods::CS_get_reward_npc_love(int npc, int item) { return request(cmd::kExchangeWithNpc, npc, item); }
