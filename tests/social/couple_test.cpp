// How close couples are. The demo's levels begin at 0, 100 and 300 points; the row at 600 ends the last one.
#include "Classes/core/player/Counters.h"
#include "Classes/social/couples/CPXml.h"
#include "tests/fixtures/Player.h"

using Couples = Player;

TEST_F(Couples, LevelsFollowFromIntimacy) {
    struct Case {
        int intimacy, level, gained, needed;
    };
    for (const Case& c : {Case{0, 1, 0, 100}, Case{99, 1, 99, 100}, Case{100, 2, 0, 200}, Case{599, 3, 299, 300},
                          Case{600, 0, 600, 0}}) {
        commonDataManager::getInstance()->setCommonData(counter::kIntimacy, c.intimacy);
        auto* levels = CPXml::getInstance();
        EXPECT_EQ(levels->getImacyLevel(), c.level) << c.intimacy;
        EXPECT_EQ(levels->getcurShowPoint(), c.gained) << c.intimacy;
        EXPECT_EQ(levels->getmaxPoint(), c.needed) << c.intimacy;
    }
}
