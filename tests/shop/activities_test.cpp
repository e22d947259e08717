// Signing in, the daily stamina, the top-up gifts and the shop hub, played.
#include <gmock/gmock.h>

#include "Classes/core/util/Clock.h"
#include "Classes/navigation/CShopEnterProxy.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/shop/activities/CheckIn.h"
#include "Classes/shop/activities/PowerActivity.h"
#include "Classes/shop/draws/ButtleGum.h"
#include "Classes/shop/vip/VIPLayer.h"
#include "engine/io/Files.h"
#include "online.pb.h"
#include "tests/fixtures/Stage.h"
#include "tests/shop/Prizes.h"

namespace {

class Activities : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        playAs("advanced");
    }
    void doubleTap(std::string_view what) {
        const Point place = reach(waitFor(what));
        tap(place);
        tap(place);
        settle();
        closePrizes();
    }
};

TEST_F(Activities, SigningTheSixthDayOpensTheFirstTotalGift) {
    open("sign-in");
    tap("signUI_yjlq");
    settle();
    EXPECT_EQ(server.received(cmd::kSignIn), 0);

    const int gold = me().money;
    doubleTap("signUI_klq");
    EXPECT_EQ(server.received(cmd::kSignIn), 1);
    EXPECT_EQ(me().money, gold + 200);
    server.refuse(cmd::kSignIn, 1);
    tap("signUI_klq");
    settle();
    server.behave(cmd::kSignIn);
    play(0.5f);  // else it is a double tap
    doubleTap("signUI_klq");
    EXPECT_EQ(server.received(cmd::kSignIn), 3);
    EXPECT_EQ(server.last<onlineproto::cs_sign_up>(cmd::kSignIn).type(), onlineproto::GET_ACCUMULATION_REWARD);
    EXPECT_EQ(me().money, gold + 2200);
    EXPECT_FALSE(find("signUI_klq"));
    tapOutside();
    EXPECT_FALSE(CheckIn::find());
}

TEST_F(Activities, TheCalendarBeginsAndStaysWhereTodayIs) {
    constexpr uint32_t kDaysSigned = 70'000'028, kTotalGiftsTaken = 70'000'031;
    constexpr const char* kLastDay = "signUI_Vip3BTN";
    server.player()->commonData[kDaysSigned] = 26;
    server.player()->commonData[kTotalGiftsTaken] = 4;
    open("sign-in");
    EXPECT_TRUE(find(kLastDay));
    savePicture("activities-27th-day");
    tap("signUI_klq");
    settle();
    closePrizes();
    EXPECT_FALSE(find("signUI_klq"));
    EXPECT_TRUE(find(kLastDay));
}

TEST_F(Activities, AnOpenCalendarFollowsWhatTheServerCounts) {
    constexpr uint32_t kDaysSigned = 70'000'028, kSignedToday = 11'000'004;
    enterGame();
    CheckIn::open(5, 0, 0);
    const Point today = reach(waitFor("signUI_klq"));
    server.setData(kSignedToday, 1);
    server.setData(kDaysSigned, 6);
    settle();
    tap(today);
    settle();
    EXPECT_EQ(server.received(cmd::kSignIn), 0);
    EXPECT_EQ(texts(find("#252/1/1000/1")), "6天|12天|18天|24天|30天");
    tap("signUI_klq");  // the first total gift
    settle();
    EXPECT_EQ(server.last<onlineproto::cs_sign_up>(cmd::kSignIn).type(), onlineproto::GET_ACCUMULATION_REWARD);
}

TEST_F(Activities, TheCalendarShowsTheCycleOfToday) {
    auto states = [](const std::vector<SignCycle::Gift>& gifts) {
        std::string marks;
        for (const auto& gift : gifts) marks += ".!x"[static_cast<int>(gift.state)];
        return marks.substr(0, marks.find_last_not_of('.') + 1);
    };
    struct Case {
        int signDays, signToday, accuGot;
        const char *days, *totals, *firstTotal;
    };
    for (auto c :
         {Case{0, 0, 0, "!", "", "6天"}, Case{12, 0, 0, "xxxxxxxxxxxx!", "!", "6天"},
          Case{12, 1, 1, "xxxxxxxxxxxx", "x!", "6天"}, Case{31, 1, 5, "x", "", "36天"},
          Case{30, 1, 4, "xxxxxxxxxxxxxxxxxxxxxxxxxxxxxx", "xxxx!", "6天"}, Case{30, 0, 4, "!", "xxxx!", "6天"},
          Case{36, 0, 4, "xxxxxx!", "xxxx!", "6天"}, Case{36, 0, 5, "xxxxxx!", "!", "36天"}}) {
        SCOPED_TRACE(c.signDays);
        const SignCycle cycle = SignCycle::read(c.signDays, c.signToday, c.accuGot);
        ASSERT_EQ(cycle.days.size(), 30u);
        EXPECT_EQ(states(cycle.days), c.days);
        EXPECT_EQ(states(cycle.totals), c.totals);
        EXPECT_EQ(cycle.totals.at(0).name, c.firstTotal);
    }
    EXPECT_TRUE(SignCycle::read(60, 0, 0).days.empty());

    replaceFile("table/sign_up.xml", R"(<s><total_sign sign_cnt="6"/><sign sign_cnt="1" reward_item="5"/></s>)");
    EXPECT_EQ(SignCycle::read(0, 0, 0).days.size(), 1u);
}

TEST_F(Activities, StaminaIsCollectedForThePeriodOfNow) {
    setTime("2024-1-10 13:00:00");
    open("daily-stamina");
    const int stamina = me().powerValue;
    EXPECT_FALSE(find("recieved"));
    doubleTap("领取");
    EXPECT_EQ(server.received(cmd::kTakeDailyStamina), 1);
    EXPECT_EQ(server.last<onlineproto::cs_get_power_daily>(cmd::kTakeDailyStamina).d_time(), 2u);
    EXPECT_EQ(me().powerValue, stamina + 30);
    EXPECT_EQ(find("recieved")->getTag(), 102);

    PowerActivity::closeIfOpen();
    setTime("2024-1-13 21:00:00");
    PowerActivity::open();
    ASSERT_TRUE(find("60 体力"));
    const int before = me().powerValue;
    doubleTap("领取");
    EXPECT_EQ(me().powerValue, before + 60);
}

TEST_F(Activities, OutsideThePeriodsNothingIsAskedAndWeekendEveningsGiveMore) {
    replaceFile("table/daily_activity.xml", "<a/>");
    open("daily-stamina");
    tap("领取");
    settle();
    EXPECT_EQ(lastToast(), "领取时间未到");
    EXPECT_EQ(server.received(cmd::kTakeDailyStamina), 0);

    for (auto [time, amount] : {std::pair{"2024-1-10 21:00:00", "30 体力"},
                                {"2024-1-13 20:00:00", "30 体力"},
                                {"2024-1-13 21:00:00", "60 体力"},
                                {"2024-1-14 16:59:00", "30 体力"},
                                {"2024-1-14 17:00:00", "60 体力"}}) {
        setTime(time);
        play(2);
        EXPECT_TRUE(find(amount)) << time;
    }
}

TEST_F(Activities, TheFirstTopUpIsInvitedToAndItsGiftTakenOnce) {
    server.player()->commonData[70'000'201] = 0;
    open("first-top-up");
    tap("firstrecharge_likechongzhi");
    ASSERT_TRUE(VIPLayer::find());
    tap("购买");
    settle();
    closePrizes();
    VIPLayer::closeIfOpen();

    doubleTap("recieveBtn");
    EXPECT_EQ(server.received(cmd::kTakePaymentReward), 1);
    const auto sent = server.last<onlineproto::cs_get_pay_reward>(cmd::kTakePaymentReward);
    EXPECT_EQ(sent.reward_type(), 1u);
    EXPECT_FALSE(sent.has_extra());
    EXPECT_FALSE(find("recieveBtn"));
}

TEST_F(Activities, OnlyAMonthlyTierThatIsReachedIsTaken) {
    open("monthly-top-up");
    auto tapTier = [&](const char* name) {
        tap(find(name)->getParent());
        settle();
        closePrizes();
        play(1);
    };
    tapTier("满680");
    EXPECT_EQ(server.received(cmd::kTakePaymentReward), 0);
    tapTier("满300");
    tapTier("满300");
    EXPECT_EQ(server.received(cmd::kTakePaymentReward), 1);
    EXPECT_EQ(server.last<onlineproto::cs_get_pay_reward>(cmd::kTakePaymentReward).extra(), 1u);
    EXPECT_EQ(find("recieved")->getParent()->getTag(), 12);
}

TEST_F(Activities, OutsideEveryMonthNoTierIsReached) {
    replaceFile("table/pay_activity.xml", "<a/>");
    open("monthly-top-up");
    EXPECT_FALSE(find("giftOpen"));
}

TEST_F(Activities, TheShopHubStaysBelowWhatItOpens) {
    open("shop-hub");
    EXPECT_TRUE(find(find("CPanelShopEnter"), "commonUI_redPoint"));
    tap("active_8");
    EXPECT_TRUE(PowerActivity::find());
    tapOutside();
    EXPECT_FALSE(PowerActivity::find());

    drag({120, 60}, {120, 400});
    settle();
    tap("active_15");
    EXPECT_TRUE(find("十件家具"));
    tap("iconUI_backStepIcon");
    EXPECT_FALSE(ButtleGum::find());
    CShopEnterProxy::getInstancePtr()->close();
    EXPECT_FALSE(find("CPanelShopEnter"));
}

TEST_F(Activities, ATallScreenShowsTheShopHubsActivitiesDownToItsEnd) {
    view().resize(540, 1170);
    open("shop-hub");
    tap("active_15");
    EXPECT_TRUE(find("十件家具"));
}

TEST_F(Activities, TheShopHubLeadsToEachShopAndEachTabOfTheWorkshop) {
    open("shop-hub");
    for (auto [entry, screen] : {std::pair{"clothingShop_Icon", "ShopClothes"},
                                 {"clothing_cion", "ShopFurniture"},
                                 {"cp_Icon", "ShopCp"},
                                 {"areanShop_Icon", "ShopArean"},
                                 {"去看看", "ButtleGum"},
                                 {"make_Icon", "MakeUpCloth"},
                                 {"culTivate_Icon", "MakeUpCloth"},
                                 {"colourAction_Icon", "MakeUpCloth"}}) {
        SCOPED_TRACE(entry);
        tap(entry);
        settle();
        ASSERT_TRUE(find(screen));
        tap(find(screen), find(find(screen), "iconUI_backStepIcon") ? "iconUI_backStepIcon" : "back");
        settle();
        ASSERT_FALSE(find(screen));
    }
}

TEST_F(Activities, TheHubsFeaturedClothHeedsTheWorkshopsLock) {
    replaceFile("table/flower_shop.xml", R"(<h><cloth name="Midnight Rose Garden Gown" go="3-201668"/></h>)");
    replaceFile("table/unlock.xml", R"(<u><l Type="UnLock_MakeUp" Chapter="9" CheckPoint="4"/></u>)");
    open("shop-hub");
    expectOnScreen(find("Midnight Rose Garden Gown"));
    tap("去看看");
    EXPECT_EQ(lastToast(), "通过关卡9-4后开启");
}

}  // namespace
