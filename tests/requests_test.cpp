// What each request method puts on the wire. Fields are written by their numbers, as a reader without the schema sees
// them: 2: "Mira" is field 2 of the message.
#include "share.pb.h"
#include "tests/Online.h"

namespace {

// Pairs a call with what must arrive for it. The lambdas become plain function pointers, so they
// have to do without captures.
struct Case {
    void (*call)(GameNetDelegate& client);
    int cmd;
    const char* body;
};

// The rows share one client and run in this order. The session text in the body of CS_Relogin
// isn't an argument, so the client must already hold it by then. In CS_buy_mission_recommend(1, 2,
// 0, 3) the last argument becomes field 3 and the 0 before it field 4.
const Case cases[] = {
    // Session
    {[](auto& c) { c.CS_Session_Login("7", "abc"); }, 1, "1: \"7\" 2: \"abc\" 3: 1 4: 1"},
    {[](auto& c) { c.CS_Create_Role(1, "Mira", 3); }, 2, "1: 1 2: \"Mira\" 4: 3"},
    {[](auto& c) { c.CS_Get_Online_Info(3); }, 3, "1: 3"},
    {[](auto& c) { c.CS_Get_RandomName(); }, 5, "1: 10"},
    {[](auto& c) {
         // One count for two items: 300001 is sent with 4, and 300002, which has no count, is not
         // sent.
         c.CS_Add_Items({300'001, 300'002}, {4});
     },
     1001, "1 { 1: 300001 2: 4 }"},
    {[](auto& c) { c.CS_Relogin(9); }, 1041, "1: 9 2: \"demosession00001\""},
    {[](auto& c) { c.CS_Special_Account_Verify(0); }, 1055, ""},

    // Clothes, shops and rewards
    {[](auto& c) {
         c.CS_Set_Cloth_State(2, {200'002, 200'001}, {200'003});
     },
     1009, "1: 2 2: 200002 2: 200001 3: 200003"},
    {[](auto& c) { c.CS_Buy_Product(7, 2, 0); }, 1005, "1: 7 2: 2"},
    {[](auto& c) { c.CS_Buy_Product(7, 2, 1); }, 1006, "1: 7 2: 2"},
    {[](auto& c) { c.CS_get_gashon(3); }, 1006, "1: 3"},
    {[](auto& c) { c.CS_Cloth_produce_item(200'001, 2); }, 1018, "1: 200001 2: 2"},
    {[](auto& c) {
         // Both a count of 0 and a missing count leave an item out, so only 200001 remains.
         c.CS_Cloth_decompose_item({200'001, 200'002, 200'003}, {2, 0});
     },
     1019, "1 { 1: 200001 2: 2 }"},
    {[](auto& c) { c.CS_Get_Reward(12, 4); }, 1027, "1: 12 2: 4"},
    {[](auto& c) { c.CS_vip_buy_privilege(9); }, 1034, "1: 9"},
    {[](auto& c) { c.CS_Get_Free_Item(2); }, 1208, "1: 2"},

    // Missions: chapter 1, mission 2, kind 0
    {[](auto& c) {
         // Sorted on the way out: 200001 is sent before 200003.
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
         // The 9 isn't sent, and the other list keeps its order.
         c.CS_Arena_Start_Pk(20'001, {200'002, 200'001}, {9});
     },
     1062, "1: 20001 2: 200002 2: 200001"},
    {[](auto& c) { c.CS_arena_get_cur_subject_info(); }, 1063, ""},
    {[](auto& c) {
         // Position decides the pairs; the 11 is one too many and is dropped.
         c.CS_Equip_Skill({7, 9, 11}, {2, 1});
     },
     1051, "1 { 1: 7 2: 2 } 1 { 1: 9 2: 1 }"},
    {[](auto& c) { c.CS_Skill_Level_Up(7); }, 1052, "1: 7"},
    {[](auto& c) { c.CS_Skill_Upgrade(7); }, 1053, "1: 7"},
    {[](auto& c) { c.CS_Cache_Get_Rank(3, 100); }, 1021, "1: \"2:3\" 2: \"100\""},
    {[](auto& c) { c.CS_Cache_Get_Common_Rank_List(2, 0, 9, 4); }, 1100, "1: 2 2: 0 3: 9 4: 4"},

    {[](auto& c) { c.CS_Normal_Leave_Svr(); }, 1042, ""},
};

using Requests = Online;

TEST_F(Requests, TravelAsTheServersReadThem) {
    enter();
    server.setSilent(true);  // answers would ask for more
    for (const Case& c : cases) {
        // Taken before the call, this is the index at which the new request will appear.
        std::size_t before = server.requests().size();
        c.call(*client);
        // Stops the test if nothing arrives, since there would be no element to read below.
        ASSERT_TRUE(until([&] { return server.requests().size() > before; })) << c.cmd;
        auto sent = server.requests()[before];
        // Has none of these fields itself, so they are printed as unknown ones, by number.
        shareproto::sc_null fields;
        fields.ParseFromString(sent.body);
        EXPECT_EQ(sent.cmd, c.cmd);
        EXPECT_EQ(fields.ShortDebugString(), c.body) << c.cmd;
    }
}

}  // namespace
