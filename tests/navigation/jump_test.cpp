// The way to where things come from, and back.
#include <gmock/gmock.h>

#include "Classes/navigation/CForLuaFunction.h"
#include "Classes/navigation/JumpManager.h"
#include "tests/fixtures/Player.h"

using testing::ElementsAre;

class JumpTest : public Player {
protected:
    void TearDown() override {
        jumps.clean();
        Player::TearDown();
    }
    JumpManager& jumps = *JumpManager::getInstance();
};

TEST_F(JumpTest, OnlyPlacesThatOpenedAreRemembered) {
    struct Case {
        int type;
        const char* toast;
    };
    for (auto [type, toast] :
         {Case{0, "关卡尚未开启"}, Case{20, "暂时无法获得"}, Case{2, "功能未解锁"}, Case{12, ""}, Case{99, ""}}) {
        toasts.clear();
        jumps.addJumpInfo(200660, type);
        EXPECT_EQ(jumps.getJumpInfo().itemId, 0) << type;
        EXPECT_EQ(toasts.empty() ? "" : toasts[0], toast);
    }
    me().fittingRoomWorld = 2;
    me().fittingRoomMission = 3;
    jumps.addJumpInfo(200660, 2);
    EXPECT_EQ(toasts.back(), "通过本关才能前往制作哟！");

    hooks().isMissionPassed.body = [](int, int, int) { return true; };
    jumps.addJumpInfo(200660, 2);
    EXPECT_EQ(jumps.getJumpInfo().type, 2);
    EXPECT_TRUE(jumps.needCloseUILayer());
    jumps.addJumpInfo(200660, 7);
    EXPECT_FALSE(jumps.needCloseUILayer()) << "both are tabs of the workshop";
    jumps.addJumpInfo(200660, 1);
    EXPECT_TRUE(jumps.needCloseUILayer());
    jumps.jumpFront();
    EXPECT_EQ(jumps.getJumpInfo().type, 7);
}

TEST_F(JumpTest, ScriptsLeadToMissionsAndTheCourtyard) {
    CForLuaFunction::ActiveJump("1-3-5-0");
    EXPECT_THAT(toasts, ElementsAre("关卡尚未开启"));
    CForLuaFunction::ActiveJump("12");
    CForLuaFunction::ActiveJump("");
    MyTools::setIntegerForKey("account", 7);
    CForLuaFunction::ActiveJump("9");
    EXPECT_EQ(CForLuaFunction::RunToPublicScene(), 0);
}
