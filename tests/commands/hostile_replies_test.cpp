// Replies with numbers that no sound server sends.
#include <limits>

#include "Classes/commands/ReplyCopiers.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Town.h"
#include "online.pb.h"
#include "scene.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

namespace {

constexpr int kLargest = std::numeric_limits<int>::max(), kSmallest = std::numeric_limits<int>::min();
using HostileReplies = OnlinePlayer;

}  // namespace

TEST_F(HostileReplies, CopiesAreCappedForTheWholeListAndMissingOnesToastOnce) {
    enter();
    const std::size_t before = me().bag.clothes.size();
    onlineproto::sc_decompose_item reply;
    for (int i = 0; i < 50; ++i) {
        reply.mutable_add_items()->MergeFrom(items({{200'001 + i, kLargest}}));
        reply.mutable_del_items()->MergeFrom(items({{299'001 + i, 9}}));
    }
    receive(cmd::kDecomposeClothes, reply);
    EXPECT_EQ(me().bag.clothes.size() - before, shareprotoAnalysis::kMostCopies);
    EXPECT_EQ(toasts.size(), 1u);
}

TEST_F(HostileReplies, SumsStopAtTheLargestNumber) {
    enter();
    for (int id : {kGoldItem, kDiamondItem, kPowerItem, 300'001, 500'001}) {
        onlineproto::sc_decompose_item reply;
        *reply.mutable_add_items() = items({{id, kLargest}, {id, kLargest}});
        *reply.mutable_del_items() = items({{id, kSmallest}});
        receive(cmd::kDecomposeClothes, reply);
        EXPECT_EQ(me().getItemNum(id), kLargest) << id;
    }
    onlineproto::sc_produce_item made;
    made.set_cost_money(0x8000'0000);
    made.set_produce_type(77);
    receive(cmd::kMakeCloth, made);
    EXPECT_EQ(me().money, 0);
}

TEST_F(HostileReplies, UnknownPlayersToastOnce) {
    enter();
    onlineproto::sc_get_user_simple_info reply;
    for (unsigned id = 1; id <= 99; ++id) reply.add_err_info()->set_erruid(id);
    device.log.clear();
    receive(cmd::kGetProfiles, reply);
    const std::size_t toast = device.log.find("tipS::");
    EXPECT_NE(toast, std::string::npos);
    EXPECT_EQ(device.log.find("tipS::", toast + 1), std::string::npos);
}

TEST_F(HostileReplies, AMapBeyondTheTownIsDropped) {
    enter();
    sceneproto::sc_enter_scene reply;
    reply.set_id(99'998);
    receive(cmd::kEnterTown, reply);
    EXPECT_EQ(me().fittingRoomWorld, 0);
}
