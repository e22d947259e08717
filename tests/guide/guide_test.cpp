#include <gmock/gmock.h>

#include "Classes/core/MusicManager.h"
#include "Classes/guide/GuideLayers.h"
#include "Classes/guide/NoviceGuideManager.h"
#include "Classes/guide/SystemNoticeManager.h"
#include "Classes/guide/SystemSettingLayer.h"
#include "Classes/guide/popupInputHomeName.h"
#include "engine/io/Files.h"
#include "engine/ui/Menu.h"
#include "tests/fixtures/Stage.h"

namespace {

constexpr uint32_t kCheckPoint = 80'000'001;

NoviceGuideManager& guide() { return *NoviceGuideManager::getInstance(); }
Node* overlay() { return sceneChild(NoviceGuideManager::kOverlayTag); }

class Guiding : public EmptyStage {
protected:
    Ui addButton(Point at, char mark) {
        return Ui(scene).addButton("ui/kit/close.png", at).onTap([this, mark] { tapped += mark; });
    }
    void ownTable(const std::string& name, const std::string& rows) {
        Files::get().write(device.folder + "own/table/" + name, "<rows>" + rows + "</rows>");
        Files::get().setSearchPaths({device.folder + "own", "script"});
    }
    std::string tapped;
};

using NewPlayer = Stage;

}  // namespace

TEST_F(Guiding, OnlyTheHoleTakesATouchAndOnlyAfterASecond) {
    Ui(scene).addColor({0, 0, 0, 0}, {640, 1000}).onTap([this] { tapped += "."; });
    guide().createLayer(14, 40, 475, 400, false);
    guide().createLayer(14, 40, 475, 400, false);
    tap(Point(475, 400));
    play(1.1f);
    for (Point outside : {Point(515, 400), {475, 441}, {100, 100}}) tap(outside);
    EXPECT_EQ(tapped, "");
    tap(Point(475, 440));
    EXPECT_EQ(tapped, ".");
    guide().destoryLayer();
    EXPECT_FALSE(overlay()) << "the second took the place of the first";
}

TEST_F(Guiding, TheGuidedButtonAloneHearsTheTapUntilItLeaves) {
    const Ui button = addButton({200, 300}, 'b');
    const Ui item = Ui(scene).addMenu().addItem("ui/kit/close.png", {400, 300}).onTap([this] { tapped += 'i'; });
    for (Point at : {Point(200, 300), {400, 300}}) addButton(at, 'x');  // lies over each
    for (const Ui& target : {button, item}) {
        guide().createLayer(14, 5, 0, 0, false);
        guide().resetGuidePostion(target, 2);
        play(1.1f);
        tap(target.position() + Point(20, 0));
    }
    EXPECT_EQ(tapped, "bi");
    item.remove();
    tap(Point(400, 300));
    EXPECT_EQ(tapped, "bix");
}

TEST_F(Guiding, AFeatureGuideWaitsForTheEndOfTheTourAndGoesBoxByBox) {
    ownTable("noviceGuide.xml",
             "<a ID='80000013' Index='1' Des='没有井号' Pos='320,400'/>"
             "<a ID='80000013' Des='一步' Pos='320,400'/><a ID='80000013.005' Index='0' Des='我是#啊' Pos='320,400'/>");
    MyTools::setCCStringForKey("userHouseKeeperNick", "阿福");
    guide().createModelLayer(11, {}, false);
    guide().createModelForceLayer(11, 40, 0, 0);
    EXPECT_FALSE(overlay() || me()->savingGuide);

    addButton({320, 800}, 'x');
    guide().createModelLayer(
        11, [this] { tapped += "closed"; }, true);
    auto words = [this] {
        std::string all = texts(overlay());
        std::erase(all, '|');
        return all;
    };
    tap(Point(320, 800));
    play(1.1f);
    EXPECT_EQ(words(), "我是阿福啊");
    tap(Point(320, 800));
    play(0.6f);
    EXPECT_EQ(words(), "没有井号");
    tap(Point(320, 800));
    EXPECT_FALSE(overlay());
    EXPECT_EQ(tapped, "closed");
}

TEST_F(Guiding, TheNoticesThatAreValidShowOnceAfterAnUpdate) {
    auto notice = [](const char* content, const char* start, const char* end) {
        return format("<a Content='%s' StartTime='%s 0:0:0' EndTime='%s 0:0:0'/>", content, start, end);
    };
    ownTable("system_notice.xml", notice("现", "2020-1-1", "2030-1-1") + notice("旧", "2020-1-1", "2021-1-1") +
                                      notice("早", "2029-1-1", "2030-1-1") + notice("错", "2020-13-1", "2030-1-1") +
                                      "<a Content='无'/>");
    auto& notices = *SystemNoticeManager::getInstance();
    notices.checkShowBoard();
    EXPECT_FALSE(SystemNoticeBoard::find());
    notices.resetNeedShow();
    notices.checkShowBoard();
    play(0.4f);
    EXPECT_EQ(texts(SystemNoticeBoard::find()), "现");
    tap("btn_confirm2");
    notices.checkShowBoard();
    EXPECT_FALSE(SystemNoticeBoard::find());
}

TEST_F(NewPlayer, SwitchesStayAsTheyWereSetAfterARestart) {
    open("settings");
    for (const char* name : {"音乐开关", "配音开关", "屏蔽开关"}) tap(name);
    auto states = [] {
        auto* music = MusicManager::getInstance();
        return format("%d%d%d%d", music->getBackGroundMusicState(), music->getEffectState(MUSICTYPE_VOICE),
                      music->getEffectState(MUSICTYPE_DUBBING), MyTools::getIntegerForKey("SystemSetting_Shield"));
    };
    EXPECT_EQ(states(), "0101");
    restart();
    open("settings");
    EXPECT_EQ(states(), "0101");
    EXPECT_TRUE(child(SystemSettingLayer::find(), {1, 4, 1, 5})->isVisible()) << "the music's picture for off";
    tap("退出登录");
    settle();
    EXPECT_EQ(server.received(1042), 1);
}

TEST_F(NewPlayer, TheHousekeeperIsNamedOnlyWithAName) {
    open("name-housekeeper");
    tapOutside();
    MyTools::setCCStringForKey("userHouseKeeperNick", "");
    guide().showHouseKeeperNickPanel();
    frames();
    tap("确定");
    ASSERT_TRUE(popupHouseKeeperName::find());
    tap("EditBox");
    type("阿福");
    tap("确定");
    if (popupHouseKeeperName::find()) tap("确定");  // the first tap has only ended the typing
    settle();
    EXPECT_EQ(server.received(1134), 1);
    EXPECT_EQ(MyTools::getCCStringForKey("userHouseKeeperNick"), "阿福");
}

TEST_F(NewPlayer, TheTourGoesOnAtTheServersCheckpointAndNeverAfterItsEnd) {
    playAs("advanced");
    server.player()->commonData[kCheckPoint] = 1;
    enterGame();
    waitFor("NoviceGuideLayer");
    play(1.1f);
    tap("mainUI_dailyIcon");
    settle();
    EXPECT_FALSE(find("DailyMissionLayer"));
    tap("mainUI_bagIcon");
    play(1.2f);
    tap("back");
    waitFor("popupHouseKeeperName");
    settle();

    restart();
    enterGame();
    waitFor("popupHouseKeeperName");
    server.player()->commonData[kCheckPoint] = NoviceGuideManager::kFinished;
    restart();
    enterGame();
    play(2);
    EXPECT_FALSE(overlay() || find("popupHouseKeeperName"));
}
