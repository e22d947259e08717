// What each request method puts on the wire. Fields are written by their numbers, as a reader without the schema sees
// them: 2: "Mira" is field 2 of the message.
#include <cstring>

#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/social/couples/CoupleCard.h"
#include "engine/base/Values.h"
#include "share.pb.h"
#include "tests/fixtures/Online.h"

namespace {

// One row of the table below: a call on the client, the command number it must arrive under and
// the text of its body. The test compares both, so a row fails if the method picks another command
// or sets one field more or fewer.
struct Case {
    // A plain function pointer, so the lambdas in the table can't capture anything. Whatever a
    // call needs has to be made inside it, as the furniture and the sought labels are.
    void (*call)(GameNetDelegate& client);
    int cmd;
    // protobuf's one-line text form of the body. A zero shows up only if it was put on the wire:
    // CS_Get_Message(0) expects "1: 0", while CS_get_pay_reward(1, -1) expects no field 2 at all.
    // A nested message stands in braces, a repeated field is written once for each value, and an
    // empty text means that the body holds no fields.
    const char* body;
};

// The pieces share item 100006, which is why that number is field 2 wherever a piece is sent. The
// ID and the tile may be negative; the row that saves furniture depends on it.
furnitureItemDetail* piece(int uid, int room, Point tile) {
    auto* chair = furnitureItemDetail::create();
    chair->uniqueID = uid;
    chair->itemID = 100'006;
    chair->roomID = room;
    chair->tiledPoint = tile;
    return chair;
}

// The rows run from top to bottom on one client, so what a call leaves behind is there for the
// later ones. Neighbouring rows of one method show where an argument changes the outcome: the last
// argument of CS_Buy_Product chooses between commands 1005 and 1006, and an empty name and a zero
// leave fields 2 and 3 out of CS_Home_Set_Info. Field numbers need not follow the arguments:
// CS_Public_Scene_Interactive(9, 1, 2) puts its last argument, 2, in field 1.
const Case cases[] = {
    // Session
    {[](auto& c) { c.CS_Session_Login("7", "abc"); }, 1, "1: \"7\" 2: \"abc\" 3: 1 4: 1"},
    {[](auto& c) { c.CS_Create_Role(1, "Mira", 3); }, 2, "1: 1 2: \"Mira\" 4: 3"},
    {[](auto& c) { c.CS_Get_Online_Info(3); }, 3, "1: 3"},
    {[](auto& c) { c.CS_Get_RandomName(); }, 5, "1: 10"},
    {[](auto& c) {
         // Items and counts are paired by position. With one count for two items, 300001 goes out
         // with 4 and 300002 is dropped.
         c.CS_Add_Items({300'001, 300'002}, {4});
     },
     1001, "1 { 1: 300001 2: 4 }"},
    {[](auto& c) { c.CS_Relogin(9); }, 1041, "1: 9 2: \"demosession00001\""},
    {[](auto& c) { c.CS_Special_Account_Verify(0); }, 1055, ""},

    // Homes
    {[](auto& c) { c.CS_Home_Enter(9, 2, 77); }, 1002, "1: 9 2: 2 3: 77"},
    {[](auto& c) { c.CS_CP_Home_Enter(9, 77); }, 1156, "1: 9"},
    {[](auto& c) { c.CS_Home_leave(); }, 10008, ""},
    {[](auto& c) { c.CS_Home_Walk(5, 6); }, 10007, "1: 5 2: 6"},
    {[](auto& c) { c.CS_Home_Interactive(piece(71, 2, {}), 3, 0, 1); }, 1033, "1: 71 2: 100006 3: 3 4: 0 5: 1"},
    {[](auto& c) { c.CS_Home_Get_Home_Info(9); }, 10011, "1: 9"},
    {[](auto& c) { c.CS_Home_Set_Info(2, "Loft", 77); }, 1049, "1: 2 2: \"Loft\" 3: 77"},
    {[](auto& c) { c.CS_Home_Set_Info(2, "", 0); }, 1049, "1: 2"},
    {[](auto& c) { c.CS_Home_Get_User_list(); }, 10001, ""},
    {[](auto& c) { c.CS_Home_Add_Popularity(9, 2); }, 1004, "1: 9 2: 2 3: 1"},
    {[](auto& c) { c.CS_Home_Get_Home_list(); }, 1045, ""},
    {[](auto& c) {
         // Each number gets a nested message of its own, in the order given: 13 stays ahead of 11.
         c.CS_HomePX_Get_Users_Num({13, 11});
     },
     10012, "1 { 1: 13 } 1 { 1: 11 }"},
    {[](auto& c) {
         // The piece in room 0 isn't sent. The other one of the first list keeps its ID, -3, which
         // reads as 4294967293 (2^32 - 3), and its tile (-4.7, 6.2) becomes 4 and 6. The piece of
         // the second list goes out with ID 0 instead of -4, and its tile (4, -1) becomes 4 and 0.
         // Field 7 is 1 for the first list's piece and 0 for the second's, so the lists can't be
         // swapped.
         c.CS_Home_Save_Furniture(Array::create({piece(-3, 0, {}), piece(-3, 2, {-4.7f, 6.2f})}),
                                  Array::create({piece(-4, 2, {4, -1})}));
     },
     10005, "1 { 1: 4294967293 2: 100006 3: 2 4: 0 5: 4 6: 6 7: 1 } 1 { 1: 0 2: 100006 3: 2 4: 0 5: 4 6: 0 7: 0 }"},
    {[](auto& c) { c.CS_CP_Home_Save_Furniture(nullptr, nullptr); }, 10022, ""},
    {[](auto& c) { c.CS_Move_CP_Home_Furniture(); }, 10021, ""},
    {[](auto& c) { c.CS_Home_Buy_Room(3); }, 1016, "1: 3"},
    {[](auto& c) { c.CS_Home_Expand(); }, 1015, ""},
    {[](auto& c) { c.CS_Set_Default_Room(3); }, 1017, "1: 3"},
    {[](auto& c) { c.CS_Select_Default_Room(3); }, 1047, "1: 3"},

    // Courtyard, message board and flowers
    {[](auto& c) { c.CS_Courtyard_leave(); }, 10100, ""},
    {[](auto& c) { c.CS_Courtyard_plant(3, 7); }, 1201, "1: 3 2: 7"},
    {[](auto& c) { c.CS_Courtyard_wish(3, 7); }, 1203, "1: 3 2: 7 3: 0"},
    {[](auto& c) { c.CS_add_Courtyard_plant_pot(); }, 1204, ""},
    {[](auto& c) { c.CS_get_Courtyard_plant_list(); }, 1205, ""},
    {[](auto& c) { c.CS_rand_Courtyard(); }, 1207, ""},
    {[](auto& c) { c.CS_Get_Message(0); }, 1038, "1: 0"},
    {[](auto& c) { c.CS_give_flower(9); }, 1135, "1: 9"},
    {[](auto& c) { c.CS_get_give_flower(); }, 1136, ""},
    {[](auto& c) { c.CS_Harvest_Flower(2, 3); }, 1026, "1: 2 2: 3"},
    {[](auto& c) { c.CS_Home_Cultivate_Flower(2); }, 1048, "1: 2"},

    // Town
    {[](auto& c) { c.CS_Public_Scene_Enter(2); }, 1150, "1: 2"},
    {[](auto& c) { c.CS_Public_Scene_Leave(); }, 12000, ""},
    {[](auto& c) { c.CS_Public_Scene_Walk(5, 6); }, 12002, "1: 5 2: 6"},
    {[](auto& c) { c.CS_Public_Scene_Interactive(9, 1, 2); }, 1151, "1: 2 2: 9 3: 1"},
    {[](auto& c) { c.CS_Change_Scene_Copy(4); }, 12010, "1: 4"},
    {[](auto& c) { c.CS_Get_Scene_Copy_List(); }, 12009, ""},
    {[](auto& c) { c.CS_Get_Scene_Map_Users(); }, 12011, ""},
    {[](auto& c) { c.CS_Public_Scene_Get_Points(); }, 12013, ""},
    {[](auto& c) { c.CS_Public_Scene_Treasure_Hunt(2, 3); }, 1157, "1: 2 2: 3"},

    // Clothes, shops and rewards
    {[](auto& c) {
         // The two lists fill the repeated fields 2 and 3. The caller's order is kept, 200002
         // before 200001, unlike in CS_Mission_CheckPoint_Grade below.
         c.CS_Set_Cloth_State(2, {200'002, 200'001}, {200'003});
     },
     1009, "1: 2 2: 200002 2: 200001 3: 200003"},
    {[](auto& c) { c.CS_Buy_Product(7, 2, 0); }, 1005, "1: 7 2: 2"},
    {[](auto& c) { c.CS_Buy_Product(7, 2, 1); }, 1006, "1: 7 2: 2"},
    {[](auto& c) { c.CS_get_gashon(3); }, 1006, "1: 3"},
    {[](auto& c) { c.CS_Cloth_produce_item(200'001, 2); }, 1018, "1: 200001 2: 2"},
    {[](auto& c) {
         // A count belongs to the item at the same position: 200001 gets 2, 200002 is left out
         // because its count is 0, and 200003 because it has none.
         c.CS_Cloth_decompose_item({200'001, 200'002, 200'003}, {2, 0});
     },
     1019, "1 { 1: 200001 2: 2 }"},
    {[](auto& c) { c.CS_Get_Reward(12, 4); }, 1027, "1: 12 2: 4"},
    {[](auto& c) { c.CS_vip_buy_privilege(9); }, 1034, "1: 9"},
    {[](auto& c) { c.CS_Get_Free_Item(2); }, 1208, "1: 2"},

    // Missions: chapter 1, mission 2, kind 0
    {[](auto& c) {
         // The list leaves in ascending order: 200003 is given first but sent last.
         c.CS_Mission_CheckPoint_Grade(1, 2, 0, {200'003, 200'001});
     },
     1010, "1: 1 2: 2 3: 0 4: 200001 4: 200003"},
    {[](auto& c) { c.CS_Mission_Normal_Challenge(1, 0, 2); }, 1011, "1: 1 2: 0 3: 2"},
    {[](auto& c) { c.CS_Mission_CheckPoint_Clearnout(10, 1, 0, 2); }, 1013, "1: 10 2: 1 3: 0 4: 2"},
    {[](auto& c) { c.CS_Mission_Get_S_Reward(1, 9); }, 1012, "1: 1 2: 9"},
    {[](auto& c) { c.CS_checkpoint_get_level_reward(1, 2, 0); }, 1040, "1: 1 2: 0 3: 2"},
    {[](auto& c) { c.CS_buy_faerie_times(1, 2, 0); }, 1044, "1: 1 2: 0 3: 2"},
    {[](auto& c) { c.CS_buy_mission_recommend(1, 2, 0, 3); }, 1170, "1: 1 2: 2 3: 3 4: 0"},

    // Arena, skills and rankings
    {[](auto& c) { c.CS_Arena_Enter(); }, 1060, ""},
    {[](auto& c) { c.CS_Arena_Rand_competitor(5); }, 1061, "1: 5"},
    {[](auto& c) {
         // Only the number and the first list travel, the list in the order given. The 9 of the
         // second list appears nowhere in the body.
         c.CS_Arena_Start_Pk(20'001, {200'002, 200'001}, {9});
     },
     1062, "1: 20001 2: 200002 2: 200001"},
    {[](auto& c) { c.CS_arena_get_cur_subject_info(); }, 1063, ""},
    {[](auto& c) {
         // The lists are paired by position, 7 with 2 and 9 with 1. The 11 has no partner and is
         // dropped.
         c.CS_Equip_Skill({7, 9, 11}, {2, 1});
     },
     1051, "1 { 1: 7 2: 2 } 1 { 1: 9 2: 1 }"},
    {[](auto& c) { c.CS_Skill_Level_Up(7); }, 1052, "1: 7"},
    {[](auto& c) { c.CS_Skill_Upgrade(7); }, 1053, "1: 7"},
    {[](auto& c) { c.CS_Cache_Get_Rank(3, 100); }, 1021, "1: \"2:3\" 2: \"100\""},
    {[](auto& c) { c.CS_Cache_Get_Common_Rank_List(2, 0, 9, 4); }, 1100, "1: 2 2: 0 3: 9 4: 4"},

    // Chat, friends and mail
    {[](auto& c) { c.CS_Horn_Chat("hello", 0); }, 1014, "1 { 6: \"hello\" 7: 1 8: 0 }"},
    {[](auto& c) { c.CS_World_Chat("hello", 1); }, 1014, "1 { 6: \"hello\" 7: 3 8: 1 }"},
    {[](auto& c) { c.CS_Private_Chat(9, "hello", 0); }, 1014, "1 { 1: 9 6: \"hello\" 7: 2 8: 0 }"},
    {[](auto& c) { c.CS_Friend_Chat(9, "hello", 1); }, 1084, "1: 9 2: \"hello\""},
    {[](auto& c) { c.CS_Home_Chat("hello", 1); }, 10015, "1 { 6: \"hello\" 8: 1 }"},
    {[](auto& c) { c.CS_Public_Scene_Chat("hello", 0); }, 12007, "1 { 6: \"hello\" 8: 0 }"},
    {[](auto& c) { c.CS_Get_Friend_List(); }, 1090, "1: 0"},
    {[](auto& c) { c.CS_Get_Friend_List(1, false); }, 1090, "1: 1"},
    {[](auto& c) { c.CS_Req_Add_Friend(9); }, 1080, "1: 9"},
    {[](auto& c) { c.CS_Deal_With_Req_Add_Friend(9, 1, "m1"); }, 1082, "1: 9 2: 1 3: \"m1\""},
    {[](auto& c) { c.CS_Deal_With_Req_Add_Friend(8, 7, "m1"); }, 1082, "1: 8 2: 2 3: \"m1\""},
    {[](auto& c) { c.CS_Push_Friend(); }, 1086, ""},
    {[](auto& c) {
         // The list is the second argument but field 1, and the 2 follows it as field 2.
         c.CS_Manage_Friend_Relationship(2, {9, 8});
     },
     1089, "1: 9 1: 8 2: 2"},
    {[](auto& c) { c.CS_Get_Tms_For_Send_Vp(9); }, 1092, "1: 9"},
    {[](auto& c) { c.CS_send_mail(9); }, 1028, "1: 9"},
    {[](auto& c) { c.CS_get_mail_list(); }, 1029, ""},
    {[](auto& c) { c.CS_get_a_mail(5); }, 1030, "1: 5"},
    {[](auto& c) { c.CS_get_mail_accessory(1, 5); }, 1031, "1: 1 2: 5"},
    {[](auto& c) {
         c.CS_del_mail({5, 4});
     },
     1032, "1: 5 1: 4"},

    // Couples
    {[](auto& c) { c.CS_Req_Jion_Cp(9, "Juno"); }, 1093, "1: 9 2: \"Juno\""},
    {[](auto& c) { c.CS_Deal_With_Req_Cp(0, {9}, {"m1"}); }, 1094, "1: 9 2: 0 3: \"m1\""},
    {[](auto& c) {
         // The 5 travels as 1, while the 0 in the row above stays 0. Neither "m1" nor "m2" is in
         // this body, whereas the row above sends its "m1" as field 3.
         c.CS_Deal_With_Req_Cp(5, {9, 8}, {"m1", "m2"});
     },
     1094, "1: 9 1: 8 2: 1"},
    {[](auto& c) { c.CS_Dismiss_Cp_Relate(9); }, 1096, "1: 9"},
    {[](auto& c) { c.CS_get_user_encounter_info(); }, 1155, ""},
    {[](auto& c) { c.CS_set_wish("tea"); }, 1152, "1: \"tea\""},
    {[](auto& c) {
         c.CS_set_label({3, 1});
     },
     1153, "1: 3 1: 1"},
    {[](auto& c) {
         // The search has no arguments and reads its labels from the couple card, so they must be
         // set before the call. Nothing in the table takes them off the card again.
         coupleCard().soughtLabels = {4, 2};
         c.CS_player_search_user_by_label();
     },
     1154, "1: 4 1: 2"},
    {[](auto& c) { c.CS_search_user_encounter_info(0, 9, "Juno"); }, 1206, "1: 0 2: 9"},
    {[](auto& c) { c.CS_search_user_encounter_info(1, 9, "Juno"); }, 1206, "1: 1 3: \"Juno\""},
    {[](auto& c) { c.CS_search_user_encounter_info(2, 9, "Juno"); }, 1206, ""},
    {[](auto& c) { c.CS_Give_Item_To_Cp(300'001, 2); }, 1114, "1 { 1: 300001 2: 2 }"},
    {[](auto& c) { c.CS_Give_Item_To_Cp(300'001, 0); }, 1114, ""},
    {[](auto& c) { c.CS_Cp_Value_Require_Prize(3); }, 1213, "1: 3"},

    // Common data, profiles and daily things
    {[](auto& c) {
         // 10000000 is sent and 9999999, just one below it, is not, so this row pins the lower
         // bound of the keys.
         c.CS_OnLine_Get_Comment_Data(14, {10'000'000, 9'999'999, 70'000'028});
     },
     1007, "1: 14 2: 10000000 2: 70000028"},
    {[](auto& c) {
         // The pairs are written by ascending key: 80000001 comes first although it is given last.
         c.CS_Online_Set_Comment_Data({{80'000'015, 5}, {80'000'001, 1}});
     },
     1008, "1 { 1: 80000001 2: 1 } 1 { 1: 80000015 2: 5 }"},
    {[](auto& c) {
         // No lower bound here, unlike in CS_OnLine_Get_Comment_Data: the key 7 is sent as it is.
         c.CS_Get_Player_Common_Data(9, {7, 70'000'025}, 0);
     },
     1098, "1: 9 2: 7 2: 70000025 3: 0"},
    {[](auto& c) { c.CS_Sign_Up(2); }, 1142, "2: 2"},
    {[](auto& c) { c.CS_get_daily_power(12); }, 1209, "1: 12"},
    {[](auto& c) { c.CS_get_pay_reward(1, -1); }, 1210, "1: 1"},
    {[](auto& c) { c.CS_get_pay_reward(2, 0); }, 1210, "1: 2 2: 0"},
    {[](auto& c) { c.CS_Get_Player_Info(9, 4); }, 1024, "1: 9 2: 4"},
    {[](auto& c) { c.CS_Get_Userid_By_Nick("Juno", 10); }, 1212, "1: \"Juno\" 2: 10"},
    {[](auto& c) { c.CS_get_title_list(); }, 1046, ""},
    {[](auto& c) { c.CS_Set_Greeting("Hello"); }, 1130, "1: \"Hello\""},
    {[](auto& c) { c.CS_set_Birthday(7); }, 1131, "1: 7"},
    {[](auto& c) { c.CS_set_title(5); }, 1132, "1: 5"},
    {[](auto& c) { c.CS_set_nickname("Mira"); }, 1133, "1: \"Mira\""},
    {[](auto& c) { c.CS_Set_Steward_Nick("Basil"); }, 1134, "1: \"Basil\""},

    // The town's people
    {[](auto& c) { c.CS_get_npc_love_infos(); }, 1035, ""},
    {[](auto& c) {
         // Gifts and counts are paired as in CS_Add_Items, but the nested message is field 2,
         // because field 1 holds the 3.
         c.CS_add_npc_love_value_by_send_gift(3, {300'001, 300'002}, {4});
     },
     1036, "1: 3 2 { 1: 300001 2: 4 }"},
    {[](auto& c) { c.CS_add_npc_love_value_by_inviate_npc(3); }, 1037, "1: 3"},
    {[](auto& c) { c.CS_get_reward_npc_love(3, 300'001); }, 1113, "1: 3 2: 300001"},

    {[](auto& c) { c.CS_Normal_Leave_Svr(); }, 1042, ""},
};

using Requests = Online;

TEST_F(Requests, TravelAsTheServersReadThem) {
    enter();
    server.setSilent(true);  // answers would ask for more
    for (const Case& c : cases) {
        // The number of requests so far is also the index that the next one will get in the
        // server's list.
        std::size_t before = server.requests().size();
        c.call(*client);
        // The request travels while frames run, not inside the call. This has to be an ASSERT:
        // without a new request, the index below would lie past the end of the list.
        ASSERT_TRUE(until([&] { return server.requests().size() > before; })) << c.cmd;
        // A copy, so it stays whole when later frames add to the server's list.
        auto sent = server.requests()[before];
        // This message type declares none of the fields sent, so protobuf keeps them as unknown
        // fields and prints their numbers instead of names.
        shareproto::sc_null fields;
        fields.ParseFromString(sent.body);
        EXPECT_EQ(sent.cmd, c.cmd);
        // An EXPECT lets the loop go on, so one run reports each row that differs. Commands such
        // as 1014 have several rows; there the printed body tells which one it was.
        EXPECT_EQ(fields.ShortDebugString(), c.body) << c.cmd;
        std::string refusal = server.pack(c.cmd, 37, "");  // or the next one of the command would have to wait
        // The refusal has to carry the number of the request it answers. The number starts one
        // number's width into the packet: if it takes four bytes, it fills bytes 4 to 7, just
        // ahead of the command at byte 8.
        std::memcpy(refusal.data() + sizeof sent.seq, &sent.seq, sizeof sent.seq);
        // The server is silent by now, so the answer is sent by hand.
        exchange(c.cmd, [&] { server.sendBytes(refusal); });
        frame(0.5f);
    }
}

}  // namespace
