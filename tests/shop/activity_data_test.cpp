#include <gmock/gmock.h>

#include "Classes/core/util/Clock.h"
#include "Classes/shop/activities/ActivityManager.h"
#include "tests/shop/OwnTables.h"

using testing::ElementsAre;

namespace {

using ActivityData = OwnTables;

TEST_F(ActivityData, StaminaWaitsOnceInEachPeriod) {
    const std::string two = R"(<a><PowerDayTimes><p Start="12" End="14"/><p Start="18" End="20"/>)";
    write("daily_activity.xml", two + R"(<p Start="21" End="24"/></PowerDayTimes></a>)");
    ActivityManager activities;
    me().powerSign2 = 1;
    for (auto [time, waits] :
         {std::pair{"11:59:59", 0}, {"12:00:00", 1}, {"14:00:00", 0}, {"18:30:00", 0}, {"23:59:59", 1}}) {
        setTime(std::string("2024-1-10 ") + time);
        EXPECT_EQ(activities.updateActivityRed(), waits) << time;
    }
    write("daily_activity.xml", two + "</PowerDayTimes></a>");
    activities.readActivityXML();
    setTime("2024-1-10 12:30:00");
    EXPECT_EQ(activities.updateActivityRed(), 0);
}

TEST_F(ActivityData, TheFirstMonthThatIsRunningAnswers) {
    write("pay_activity.xml", R"(<a><MonthPay>
        <m ID="2" start_time="2024-1-1 0:0:0" end_time="2024-3-1 0:0:0" Key="20"><t LimitPay="60"/><t LimitPay="300"/></m>
        <m ID="1" start_time="2024-1-15 0:0:0" end_time="2024-2-1 0:0:0" Key="10"/></MonthPay></a>)");
    ActivityManager activities;
    for (auto [time, key] : {std::pair{"2024-1-1 0:0:0", 0},
                             {"2024-3-1 0:0:0", 0},
                             {"2024-1-20 0:0:0", 10},
                             {"2024-1-31 23:59:59", 10},
                             {"2024-1-1 0:0:1", 20}}) {
        setTime(time);
        EXPECT_EQ(activities.getmthProComData(), key) << time;
    }
    EXPECT_THAT(activities.getmthLimitVec(), ElementsAre(60, 300));
}

}  // namespace
