#include "Classes/core/player/commonDataManager.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Player.h"
#include "demo/features/arena/Share.h"
#include "online.pb.h"
#include "tests/fixtures/OnlinePlayer.h"

namespace {

using DemoServerTest = OnlinePlayer;

constexpr uint32_t kKey = 70'009'999;

int known(uint32_t key) { return commonDataManager::getInstance()->getCommonDataValue(static_cast<int>(key)); }

int claim(Session&, const onlineproto::cs_get_reward&, onlineproto::sc_get_reward&) { return 0; }

// Notes down what happens, for players who ask for it by their greeting.
void noteBirthday(Session& session, const onlineproto::cs_set_birthday& request) {
    if (session.player.greeting == "watched") session.setData(kKey, request.birthday());
}
void noteTitle(Session& session) {
    if (session.player.greeting == "watched") session.setData(kKey, 1);
}
const Afterwards afterwards{{cmd::kSetBirthday, noteBirthday}, {cmd::kWearTitle, noteTitle}};
const AtLogin atLogin{[](Session& session) {
    if (session.player.greeting == "watched") session.setData(kKey + 1, 7);
}};

}  // namespace

TEST_F(DemoServerTest, NamedPlayersOwnWhatTheFeaturesGiveThem) {
    EXPECT_FALSE(server.setPlayer("nobody"));
    server.player()->share<ArenaShare>().duelsLeft = 0;
    ASSERT_TRUE(server.setPlayer("advanced"));
    EXPECT_GT(server.player()->share<ArenaShare>().duelsLeft, 0u) << "nothing stays of the last player";
    EXPECT_FALSE(server.player()->furniture.empty());
    enter();
    EXPECT_GT(me().getItemNum(201'668), 0);
    EXPECT_GT(me().getItemNum(100'011), 0) << "a row that a feature brings";
    expectServerToAgree();

    ASSERT_TRUE(server.setPlayer("new"));
    EXPECT_EQ(server.player()->userId, 0u);
    EXPECT_TRUE(server.player()->items.empty());
}

TEST_F(DemoServerTest, ASecondAnswerEndsTheProgram) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_DEATH((Answers{{cmd::kBuyProduct, claim}}), "1005 is registered twice");
    EXPECT_DEATH((Answers{{cmd::kTakeReward, 4, claim}}), "1027 is registered twice");
    EXPECT_DEATH((Answers{{cmd::kTakeReward, claim}}), "1027 is registered twice");
}

TEST_F(DemoServerTest, FeaturesHearOfTheLoginAndOfCommandsThatSucceed) {
    server.player()->greeting = "watched";
    enter();
    EXPECT_TRUE(until([] { return known(kKey + 1) == 7; }));
    exchange(cmd::kSetBirthday, [&] { client->CS_set_Birthday(5); });
    EXPECT_EQ(known(kKey), 5) << "ahead of the reply";
    exchange(cmd::kWearTitle, [&] { client->CS_set_title(999); });
    EXPECT_EQ(known(kKey), 5);
}

TEST_F(DemoServerTest, DoesThingsLaterByTheGamesClock) {
    enter();
    server.act([](Session& session) { session.after(3600, [](Session& later) { later.setData(kKey, 2); }); });
    exchange(cmd::kGetCommonData, [&] { server.setData(kKey, 1); });
    EXPECT_EQ(known(kKey), 1);
    device.now += 3'600'000;
    EXPECT_TRUE(until([] { return known(kKey) == 2; }));
}

TEST_F(DemoServerTest, RefusesDelaysAndHangsUp) {
    enter();
    server.refuse(cmd::kSetBirthday);
    exchange(cmd::kSetBirthday, [&] { client->CS_set_Birthday(3); });
    server.behave(cmd::kSetBirthday);

    server.delay(cmd::kSetBirthday);
    client->CS_set_Birthday(4);
    exchange(cmd::kSetHousekeeperNick, [&] { client->CS_Set_Steward_Nick("巴泽"); });
    EXPECT_EQ(server.player()->birthday, 0u);
    exchange(cmd::kSetBirthday, [&] { server.behave(cmd::kSetBirthday); });
    EXPECT_EQ(server.player()->birthday, 4u);

    server.hangUpOn(cmd::kSetBirthday);
    client->CS_set_Birthday(5);
    EXPECT_TRUE(until([&] { return !client->isConnected(); }));
    EXPECT_EQ(server.player()->birthday, 4u);
}

TEST_F(DemoServerTest, OnASlowLineRequestAndReplyTakeTheirTime) {
    enter();
    server.setLatency(1);
    auto isAnswered = [&] { return device.log.find("cmd=1131,ret=") != std::string::npos; };
    const int64_t start = device.now;
    client->CS_set_Birthday(3);
    ASSERT_TRUE(until([&] { return server.player()->birthday == 3; }));
    EXPECT_GE(device.now, start + 1000);
    EXPECT_FALSE(isAnswered()) << "a line that breaks now loses the reply alone";
    ASSERT_TRUE(until(isAnswered));
    EXPECT_GE(device.now, start + 2000);
}
