// Clothes, shops, the workshop and the player's values: what replies and pushes change.
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/town/maps/PublicMapManager.h"
#include "Classes/ui/tipS.h"
#include "online.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

using Goods = OnlinePlayer;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::Pair;

constexpr int kRoseDress = 200'660, kMintDress = 200'628, kDye = 300'004, kSilk = 300'012;

TEST_F(Goods, AreBoughtWornDyedAndTakenApart) {
    {
        auto player = server.player();
        player->items = {{kDye, 5}, {kSilk, 1}};
        player->money = 2000;
        player->diamonds = 100;
    }
    enter();
    exchange(cmd::kBuyProduct, [&] { client->CS_Buy_Product(2001, 2, 0); });
    EXPECT_EQ(me().getItemNum(kRoseDress), 2);
    EXPECT_EQ(me().money, 400);
    EXPECT_THAT(rewards, ElementsAre(Pair(kRoseDress, 1), Pair(kRoseDress, 1)));
    expectServerToAgree();

    exchange(cmd::kChangeClothes, [&] { client->CS_Set_Cloth_State(kClothWorn, {kRoseDress}, {}); });
    ASSERT_EQ(me().bag.worn.size(), 1u);
    EXPECT_EQ(me().bag.worn[0].uid, static_cast<int>(server.player()->clothes.at(0).id));
    exchange(cmd::kChangeClothes, [&] { client->CS_Set_Cloth_State(kClothWorn, {kRoseDress}, {}); });
    EXPECT_EQ(server.player()->clothes.size(), 1u) << "nobody wears two of a kind";
    EXPECT_EQ(me().bag.worn.size(), 1u);

    exchange(cmd::kMakeCloth, [&] { client->CS_Cloth_produce_item(kMintDress, 2); });
    EXPECT_EQ(me().getItemNum(kMintDress), 1);
    EXPECT_EQ(me().getItemNum(kDye), 3);
    EXPECT_EQ(me().bag.worn.size(), 1u) << "the free copy was dyed";
    exchange(cmd::kDecomposeClothes, [&] { client->CS_Cloth_decompose_item({kMintDress}, {1}); });
    EXPECT_EQ(me().getItemNum(kMintDress), 0);
    EXPECT_EQ(me().getItemNum(kDye), 5);
    expectServerToAgree();

    exchange(cmd::kChangeClothes, [&] { client->CS_Set_Cloth_State(kClothWorn, {}, {kRoseDress}); });
    EXPECT_THAT(me().bag.worn, IsEmpty());
    for (int machine : {1, 3, 4}) exchange(cmd::kDrawCapsule, [&] { client->CS_get_gashon(machine); });
    EXPECT_EQ(me().diamond, 10) << "the single draw was free";
    expectServerToAgree();

    int money = me().money;
    exchange(cmd::kBuyProduct, [&] { client->CS_Buy_Product(2001, 1, 0); });
    EXPECT_EQ(me().money, money) << "refused: too expensive";
    EXPECT_TRUE(sceneChild<tipS>(tipS::kTag));
}

TEST_F(Goods, PurchasesShowWhatTheyBring) {
    connect();
    struct Case {
        unsigned buyType;
        std::size_t shown;
    };
    for (const Case& c : {Case{0, 1}, Case{1, 1}, Case{2, 0}}) {
        rewards.clear();
        me().money = 100;
        onlineproto::sc_buy_product reply;
        *reply.mutable_add_items() = items({{kSilk, 2}});
        *reply.mutable_del_items() = items({{kGoldItem, 30}});
        reply.set_buy_type(c.buyType);
        receive(cmd::kBuyProduct, reply);
        EXPECT_EQ(rewards.size(), c.shown) << c.buyType;
        EXPECT_EQ(me().money, 70);
    }
    EXPECT_EQ(me().getItemNum(kSilk), 6);
}

TEST_F(Goods, CapsulesArePaidInTheirCurrency) {
    connect();
    for (unsigned currency : {0, 1, 2}) {
        me().money = me().diamond = 100;
        onlineproto::sc_get_gashon reply;
        reply.set_cost_money(40);
        reply.set_money_type(currency);
        *reply.mutable_add_items() = items({{kRoseDress, 3}});
        receive(cmd::kDrawCapsule, reply);
        EXPECT_EQ(me().money, currency == 0 ? 60 : 100);
        EXPECT_EQ(me().diamond, currency == 1 ? 60 : 100);
    }
    EXPECT_EQ(me().getItemNum(kRoseDress), 9);
    EXPECT_THAT(heard(), HasSubstr("SC_GET_GASHON"));
}

TEST_F(Goods, ServerPushesValues) {
    connect();
    struct Case {
        int value, added;
        int MyTools::*field;
        bool shown;
    };
    for (const Case& c : {
             Case{kGoldItem, 50, &MyTools::money, true},
             Case{kGoldItem, -50, &MyTools::money, false},
             Case{kDiamondItem, 5, &MyTools::diamond, true},
             Case{kPowerItem, 5, &MyTools::powerValue, true},
             Case{kExpItem, 150, &MyTools::exp, false},
             Case{400'004, 5, nullptr, false},
         }) {
        rewards.clear();
        int before = c.field ? me().*c.field : 0;
        onlineproto::sc_value_add push;
        push.set_value_type(static_cast<uint32_t>(c.value));
        push.set_add_value(c.added);
        receive(cmd::kValueAdded, push);
        EXPECT_EQ(c.field ? me().*c.field : c.added, before + c.added) << c.value;
        EXPECT_EQ(!rewards.empty(), c.shown) << c.value;
    }
    EXPECT_THAT(levelUps, ElementsAre(Pair(1, 2)));

    rewards.clear();
    onlineproto::sc_power_add power;
    power.set_add_power(3);
    receive(cmd::kStaminaAdded, power);
    EXPECT_THAT(rewards, ElementsAre(Pair(kPowerItem, 3)));
    onlineproto::sc_money_add money;
    money.set_add_money(-20);
    receive(cmd::kGoldAdded, money);
    EXPECT_EQ(me().money, -20);
}

TEST_F(Goods, BoughtPrivilegesCountAtOnce) {
    connect();
    int& digs = PublicMapManager::getInstance()->todayDigNumber;
    auto* arena = searchEmenyDat::getInstance();
    arena->setPvp_times(1);
    struct Case {
        unsigned privilege;
        int digs, digsAfter, duelsAfter;
    };
    for (const Case& c : {Case{9, 4, 5, 1}, Case{9, 1, 4, 1}, Case{3, 4, 4, 4}, Case{5, 4, 4, 4}}) {
        digs = c.digs;
        run("heard = ''");
        onlineproto::sc_vip_buy_privilege reply;
        reply.set_id(c.privilege);
        reply.set_add_value(3);
        receive(cmd::kBuyPrivilege, reply);
        EXPECT_EQ(digs, c.digsAfter) << c.privilege;
        EXPECT_EQ(arena->getPvp_times(), c.duelsAfter) << c.privilege;
        EXPECT_THAT(heard(), HasSubstr("VIP_BUY_CALLBACK\nUpdataDig"));
    }
    digs = 0;
    arena->setPvp_times(0);
}

TEST_F(Goods, GiftsAndRewardsArriveOnce) {
    constexpr int kVisits = 10'000'602, kVisitTogether = 10'000'701;
    server.player()->commonData = {{PlayerState::kPartner, 10'002}, {kVisits, 2}};
    enter();
    int money = me().money;
    exchange(cmd::kTakeReward, [&] { client->CS_Get_Reward(kVisitTogether, 4); });
    EXPECT_EQ(me().money, money + 800);
    EXPECT_THAT(heard(), HasSubstr("REFRESH_MISSION_LAYER"));
    for (int index : {1, 2, 2}) exchange(cmd::kTakeFreeItem, [&] { client->CS_Get_Free_Item(index); });
    EXPECT_EQ(me().getItemNum(kMintDress), 1);
    EXPECT_EQ(me().getItemNum(kSilk), 5);
    EXPECT_FALSE(me().getItemNewFlag(kSilk));
    for (int privilege : {1, 2, 3}) exchange(cmd::kBuyPrivilege, [&] { client->CS_vip_buy_privilege(privilege); });
    expectServerToAgree();
}
