// Story missions against the demo server, and what their replies change.
#include "Classes/core/player/MissionScores.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/net/cmd/Mission.h"
#include "online.pb.h"
#include "player.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

class Missions : public OnlinePlayer {
protected:
    MissionManager* missions = MissionManager::getInstance();
};
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

constexpr int kSilk = 300'012, kDress = 200'660;

TEST_F(Missions, ArePlayedSweptAndRewarded) {
    const std::set<int> outfit{200'005, 200'022, kDress, 200'662};
    for (int id : outfit) server.player()->give(static_cast<unsigned>(id), 1);
    server.player()->experience = 600;  // far from the next level, which brings stamina
    enter();
    exchange(cmd::kBeginMission, [&] { client->CS_Mission_Normal_Challenge(2, 0, 3); });
    exchange(cmd::kGradeMission, [&] { client->CS_Mission_CheckPoint_Grade(2, 3, 0, outfit); });
    EXPECT_EQ(me().powerValue, 25);
    EXPECT_EQ(me().exp, 620);
    EXPECT_THAT(missions->getRecordLabels(), testing::AllOf(testing::SizeIs(5), testing::Each(testing::Gt(0))));
    expectServerToAgree();

    exchange(cmd::kSweepMission, [&] { client->CS_Mission_CheckPoint_Clearnout(5, 2, 0, 3); });
    EXPECT_EQ(me().getItemNum(kSilk), 6);
    EXPECT_EQ(me().powerValue, 0);
    ASSERT_EQ(missions->getCleanOutGiftNum(), 5);
    EXPECT_THAT(missions->getCleanOutGift()[2].itemIds, testing::Contains(kSilk));
    EXPECT_EQ(missions->getCleanOutGift()[2].exp, 20);
    exchange(cmd::kTakePassingReward, [&] { client->CS_checkpoint_get_level_reward(2, 3, 0); });
    EXPECT_EQ(missions->getCleanOutGiftNum(), 1);
    exchange(cmd::kTakeStarReward, [&] { client->CS_Mission_Get_S_Reward(2, 6); });
    exchange(cmd::kBuyMissionTries, [&] { client->CS_buy_faerie_times(1001, 2, 0); });
    EXPECT_THAT(rewards, ElementsAre(Pair(200'399, 1), Pair(kGoldItem, 300), Pair(kExpItem, 300), Pair(kDress, 1),
                                     Pair(kDiamondItem, 10)));
    expectServerToAgree();

    exchange(cmd::kSweepMission, [&] { client->CS_Mission_CheckPoint_Clearnout(10, 2, 0, 3); });
    EXPECT_EQ(me().getItemNum(kSilk), 6) << "refused: not enough stamina";
}

TEST_F(Missions, ABranchGradedAfterThePlayerHasLeftIsNoRecordOfTheMainMissionOfItsNumber) {
    enter();
    onlineproto::sc_checkpoint_grade reply;
    reply.set_total_score(5000);
    server.answerWith(cmd::kGradeMission, reply);
    exchange(cmd::kGradeMission, [&] { client->CS_Mission_CheckPoint_Grade(2, 3, BRANCH_MISSION_TYPE, {kDress}); });
    EXPECT_FALSE(hasMissionHighScore(2, 3, false));
    me().fittingRoomType = BRANCH_MISSION_TYPE;
    EXPECT_TRUE(hasMissionHighScore(2, 3, false));
}

template <class Reply>
static void addRound(Reply& reply, int exp, int money, const shareproto::item_list_t& items) {
    auto* round = reply.add_items();
    round->set_cleanout_num(static_cast<uint32_t>(reply.items_size()));
    round->set_add_exp(static_cast<uint32_t>(exp));
    round->set_add_money(static_cast<uint32_t>(money));
    *round->mutable_add_items() = items;
}

// Both bring the player to level 2; the result scene of a graded mission tells that itself.
TEST_F(Missions, BringEachRoundsRewardsOnce) {
    connect();
    auto play = [&](int cmd, auto reply) {
        me().money = me().exp = 0;
        reply.set_power(7);
        addRound(reply, 90, 100, items({{kSilk, 1}}));
        addRound(reply, 20, 50, items({{kSilk, 2}, {kDress, 2}}));
        receive(cmd, reply);
        EXPECT_EQ(me().powerValue, 7);
        EXPECT_EQ(me().exp, 110);
        EXPECT_EQ(me().money, 150);
        EXPECT_THAT(rewards, IsEmpty());
    };
    play(1010, onlineproto::sc_checkpoint_grade());
    EXPECT_THAT(levelUps, IsEmpty());
    EXPECT_THAT(heard(), HasSubstr("ITEM_CHANGED\nITEM_CHANGED\nREFRESH_MENU_LOCK_FLAG\n"));

    run("heard = ''");
    play(1013, onlineproto::sc_checkpoint_cleanout());
    EXPECT_THAT(levelUps, ElementsAre(Pair(1, 2)));
    EXPECT_THAT(heard(), testing::StartsWith("ITEM_CHANGED\nREFRESH_MENU_LOCK_FLAG\n")) << "all rounds at once";
    EXPECT_EQ(me().getItemNum(kSilk), 6);
    EXPECT_EQ(me().getItemNum(kDress), 4);
}

TEST_F(Missions, TellTheScreensInTheirOrder) {
    connect();
    struct Case {
        int cmd;
        const char* heard;
    };
    for (const Case& c : {
             Case{cmd::kTakeStarReward, "ITEM_CHANGED\nSHOW_GATE_REWARD_UNRECEIVED_FLAG\nMISSION_INFO_CHANGE\n"},
             Case{cmd::kTakePassingReward, "ITEM_CHANGED\nMISSION_INFO_CHANGE\nSHOW_GATE_REWARD_UNRECEIVED_FLAG\n"},
             Case{cmd::kBuyMissionTries, "VIP_BUY_CALLBACK\n"},
             Case{cmd::kUnlockRecommended, "RefreshRecommendClothTable UNLOCK\n"},
         }) {
        run("heard = ''");
        receive(c.cmd, 0);
        EXPECT_EQ(heard(), c.heard) << c.cmd;
    }
}
