#include <gmock/gmock.h>

#include "Classes/core/player/Counters.h"
#include "Classes/shop/vip/VIPManager.h"
#include "tests/shop/OwnTables.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class VipLevels : public OwnTables {
protected:
    void SetUp() override {
        OwnTables::SetUp();
        ScriptEngine::get().runString(
            "game = {getModel = function() return {setTotalDiamond = function(_, n) total = n end} end}");
        write("vipinfo.xml", R"(<v>
            <d><r type="1" id="11" cost_pertime="5"/><r type="1" id="12" cost_pertime="10" reward_pertime="120"/></d>
            <l level="0" need_diamond="0"><g/><r><r type="1" limit="2" des="none"/></r><g/></l>
            <l level="1" need_diamond="60">
              <g><g type="1" item="400002/500"/><g type="6" item="1/1/2"/><g type="1" item="300002"/></g>
              <r><r type="1" limit="5" des="%d of %d, 5%s"/><r type="1" limit="9"/></r><g/></l>
            <l level="2" need_diamond="300"><g/><r><r type="7"/><r type="1" limit="8"/></r></l></v>)");
    }
    VIPManager& vip() { return *VIPManager::getInstance(); }
};

TEST_F(VipLevels, TheLevelFollowsTheTotal) {
    struct Case {
        int total, level, next, needed;
        float percent;
    };
    for (auto c : {Case{0, 0, 1, 60, 0}, Case{59, 0, 1, 1, 59 * 100 / 60.f}, Case{60, 1, 2, 240, 0},
                   Case{180, 1, 2, 120, 50}, Case{5000, 2, 2, 0, 100}}) {
        SCOPED_TRACE(c.total);
        vip().setTotalDiamond(c.total);
        EXPECT_EQ(vip().getVIPLevel(), c.level);
        EXPECT_EQ(vip().getNextVIPLevel(), c.next);
        EXPECT_EQ(vip().needDiamondToNextLevel(), c.needed);
        EXPECT_FLOAT_EQ(vip().getCurrentLevelPercent(), c.percent);
    }
    EXPECT_TRUE(ScriptEngine::get().runString("assert(total == 5000)"));
    vip().setVIPLevel(-3);
    EXPECT_EQ(vip().getVIPLevel(), 0);
    vip().setVIPLevel(99);
    EXPECT_EQ(vip().getVIPLevel(), 2);
}

TEST_F(VipLevels, AGapIsSkippedAndTheHighestLevelWins) {
    write("vipinfo.xml", R"(<v><d/><l/><l level="1" need_diamond="500"/><l level="3" need_diamond="100"/></v>)");
    EXPECT_EQ(vip().getVIPLevel(99), 0);
    EXPECT_EQ(vip().getVIPLevel(100), 3);
    EXPECT_EQ(vip().getMaxBuyTimeByVIP(2, VIP_RESTRICTION_BUYPOWER), 0);
    EXPECT_EQ(vip().getLevelTotalDiamond(1), 0);
    EXPECT_EQ(vip().getVIPLevelForChallengeTen(), 10);
}

TEST_F(VipLevels, LimitsGoByTheNearestLevel) {
    EXPECT_EQ(vip().getMaxBuyTimeByVIP(-1, VIP_RESTRICTION_BUYPOWER), 2);
    EXPECT_EQ(vip().getMaxBuyTimeByVIP(1, VIP_RESTRICTION_BUYPOWER), 5);
    EXPECT_EQ(vip().getMaxBuyTimeByVIP(7, VIP_RESTRICTION_BUYPOWER), 8);
    EXPECT_EQ(vip().getMaxBuyTimeByVIP(1, VIP_RESTRICTION_BUYGOLD), 0);
    EXPECT_EQ(vip().getVipPrivilege(1)->at<String>(0)->value, "5 of 5, 5%s");

    setData(12, 3);
    EXPECT_EQ(vip().getUserTimeByType(VIP_RESTRICTION_BUYPOWER), 3);
    EXPECT_EQ(vip().getUserTimeByType(VIP_RESTRICTION_BUYGOLD), 0);
    EXPECT_EQ(vip().getVIPNowInfoValueByVIPLevelAndType(3, VIP_RESTRICTION_BUYPOWER), 0);
    EXPECT_EQ(vip().getVIPNowInfoValueByVIPLevelAndType(1, VIP_RESTRICTION_ELIMINATE), 0);
    EXPECT_EQ(vip().getVIPNowInfoValueByVIPLevelAndType(2, VIP_RESTRICTION_ELIMINATE), 1);
}

TEST_F(VipLevels, GiftsAreListedAndHaveAState) {
    std::vector<int> ids, counts;
    vip().getVIPRewardByLevel(1, ids, counts);
    EXPECT_THAT(ids, ElementsAre(400002, 300002));
    EXPECT_THAT(counts, ElementsAre(500, 0));
    vip().getVIPSuitRewardByLevel(1, ids, counts);
    EXPECT_THAT(ids, ElementsAre(1, 2));
    EXPECT_THAT(counts, ElementsAre(1, 0));
    vip().getVIPRewardByLevel(9, ids, counts);
    EXPECT_THAT(ids, IsEmpty());

    EXPECT_EQ(vip().getRewardByLevel(1), VIP_GIFT_STATE_UNARCHIEVE);
    vip().setTotalDiamond(300);
    EXPECT_EQ(vip().canGetRewardByLevel(1), VIP_GIFT_STATE_ARCHIEVED);
    EXPECT_EQ(vip().getRewardByLevel(2), VIP_GIFT_STATE_UNKNOW);
    setData(counter::kVipGifts, 1);
    EXPECT_EQ(vip().getRewardByLevel(1), VIP_GIFT_STATE_GOT);
}

}  // namespace
