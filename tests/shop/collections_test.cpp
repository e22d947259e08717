// Achievements and the suit book, played.
#include "Classes/core/player/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/shop/collections/CPanelHandBookBack.h"
#include "tests/fixtures/Stage.h"
#include "tests/shop/Prizes.h"

namespace {

class Handbook : public Stage {
protected:
    static int diamonds() { return MyTools::GetInstance()->getItemNum(400'003); }
    void claimGives(int expected) {
        const int before = diamonds();
        tap("领取");
        tap("领取");
        settle();
        closePrizes();
        EXPECT_EQ(server.received(1027), 1);
        EXPECT_EQ(diamonds(), before + expected);
    }
};

TEST_F(Handbook, AnAchievementGoesFromProgressOverRedPointToClaim) {
    open("handbook");
    EXPECT_FALSE(CAchieveProxy::getInstance()->hasRewradAchieve());
    GameNetDelegate::sharedDelegate()->CS_Buy_Product(1001, 1, 0);
    settle();
    closePrizes();
    EXPECT_TRUE(CAchieveProxy::getInstance()->hasRewradAchieve());
    tap("lifeTitle");
    waitFor("购物1次");
    claimGives(10);
    EXPECT_TRUE(find("1/5"));
    EXPECT_FALSE(CAchieveProxy::getInstance()->hasRewradAchieve());
}

TEST_F(Handbook, AClaimedSuitMovesBehindThoseThatWait) {
    open("handbook");
    tap("收集");
    tap("suitsTitle");
    waitFor("玫瑰花园");
    drag({300, 800}, {100, 800});
    EXPECT_TRUE(find("2/4"));
    claimGives(20);
    EXPECT_GT(CHandBookProxy::getInstance()->getIndexForID(2), 2);
}

}  // namespace
