#include "Classes/HomeScene/home/uiLayer.h"
#include "Classes/core/player/MyTools.h"
#include "home.pb.h"
#include "tests/fixtures/Stage.h"

namespace {

class OwnHome : public Stage {
protected:
    void act(std::initializer_list<const char*> taps) {
        for (const char* what : taps) {
            tap(what);
            settle();
        }
    }
    static auto placed() { return std::ranges::count(MyTools::GetInstance()->bag.furniture, 1, &FurnitureCopy::room); }
};

TEST_F(OwnHome, AChairFromThePanelIsSaved) {
    open("room");
    const auto before = placed();
    act({"iconUI_builtBTN", "iconUI_homeSellClearIcon", "homeUI_itemANotWork", "椅子", "homeUI_saveBTN"});
    EXPECT_EQ(server.received(10005), 1);
    EXPECT_EQ(server.last<homeproto::cs_home_save_furniture>(10005).furnitures_size(), 1);
    EXPECT_EQ(placed(), before + 1);
    EXPECT_TRUE(find("iconUI_builtBTN"));
}

TEST_F(OwnHome, AClearedRoomIsNotSavedAndLeavingAsks) {
    open("room");
    act({"iconUI_builtBTN", "iconUI_clearIcon", "btn_accept", "homeUI_saveBTN"});
    EXPECT_EQ(lastToast(), "房间内至少要有一扇门");
    act({"iconUI_backStepIcon", "btn_cancel"});
    EXPECT_FALSE(find("100009"));
    act({"iconUI_backStepIcon", "btn_accept"});
    EXPECT_TRUE(find("100009"));
    EXPECT_EQ(server.received(10005), 0);
}

TEST_F(OwnHome, ARoomIsBoughtAndThisOneExpanded) {
    open("room");
    const int scale = MyTools::GetInstance()->sc_nowRoomScale;
    act({"房间"});
    tap(find(find("houseMakeNode"), "#2/2/2"));
    act({"确定"});
    EXPECT_EQ(MyTools::GetInstance()->sc_nowUserUnlockedRoom, 2);
    tapOutside();
    act({"iconUI_builtBTN", "iconUI_mainIncreaseIcon", "扩建"});
    EXPECT_EQ(MyTools::GetInstance()->sc_nowRoomScale, scale + 2);
}

TEST_F(OwnHome, ALockedHomeAsksForItsPassword) {
    open("room");
    act({"iconUI_viewBTN", "homeUI_searchIcon", "btnNum2", "btnNum0", "btnNum0", "btnNum0", "btnNum4", "btnNum10"});
    EXPECT_TRUE(home::isOwn());
    act({"btnNum1", "btnNum2", "btnNum3", "btnNum4", "btnNum10"});
    EXPECT_TRUE(waitFor("homeUI_wuzhu"));
    EXPECT_EQ(MyTools::GetInstance()->sc_nowUserID, 20'004);
    EXPECT_FALSE(find("iconUI_builtBTN"));
}

TEST_F(OwnHome, ALikeBringsTheMessageBoard) {
    open("room");
    EXPECT_FALSE(find("homeUI_noteBook"));
    dynamic_cast<uiLayer&>(*find("uiLayer")).addPopularity(nullptr);
    act({"homeUI_noteBook"});
    EXPECT_TRUE(waitFor("你的家真漂亮！"));
}

}  // namespace
