// What the game keeps on the device.
#include <gmock/gmock.h>

#include "Classes/core/player/MissionScores.h"
#include "Classes/core/player/furnitureItemDetail.h"
#include "Classes/core/util/LocalFiles.h"
#include "engine/io/UserDefaults.h"
#include "tests/fixtures/Player.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class SettingsTest : public Player {
protected:
    std::string file(const std::string& name) { return Files::get().getFileContent(device.folder + name); }
    void write(const std::string& name, const std::string& text) { Files::get().write(device.folder + name, text); }
    std::vector<std::string> files(const std::string& folder = "") {
        std::vector<std::string> names;
        for (const auto& entry : std::filesystem::directory_iterator(device.folder + folder))
            if (entry.is_regular_file()) names.push_back(entry.path().filename());
        std::ranges::sort(names);
        return names;
    }
};

TEST_F(SettingsTest, EncodingKeepsEveryByte) {
    std::string bytes;
    for (int i = 0; i < 600; ++i) {
        EXPECT_EQ(ParseData(SaveData(bytes)), bytes) << i;
        bytes += static_cast<char>(i * 7);
    }
    EXPECT_EQ(SaveData("").size(), 0u);
    EXPECT_THAT(SaveData("a"), testing::EndsWith("=="));
    EXPECT_EQ(ParseData(SaveData("abc") + "=" + SaveData("def")), "abc");
    EXPECT_EQ(ParseData(SaveData("abc") + " " + SaveData("def")), "abc");
    EXPECT_EQ(ParseData("q"), "");
}

TEST_F(SettingsTest, SurviveARestartUnreadable) {
    MyTools::setIntegerForKey("account", -5);
    MyTools::setCCStringForKey("tarn_session", "secret-token");
    UserDefaults::get().reload();
    EXPECT_EQ(MyTools::getIntegerForKey("account"), -5);
    EXPECT_EQ(MyTools::getCCStringForKey("account"), "-5");
    EXPECT_EQ(MyTools::getCCStringForKey("tarn_session"), "secret-token");
    EXPECT_EQ(MyTools::getIntegerForKey("never"), 0);
    for (const auto& name : files()) {
        EXPECT_THAT(file(name), Not(HasSubstr("secret")));
        EXPECT_THAT(file(name), Not(HasSubstr("account")));
    }
    EXPECT_THAT(device.log, Not(HasSubstr("secret")));
}

TEST_F(SettingsTest, TheBestScoreKeepsItsClothes) {
    MyTools::setIntegerForKey("account", 7);
    std::vector<int> worn;
    saveMissionHighScore(2, 5, 80, {1, 2, 3});
    saveMissionHighScore(2, 5, 79, {9});
    EXPECT_EQ(getMissionHighScoreCloth(2, 5, worn), 80);
    EXPECT_THAT(worn, ElementsAre(1, 2, 3));
    saveMissionHighScore(2, 5, 80, {4});
    EXPECT_EQ(getMissionHighScoreCloth(1002, 5, worn), 80) << "the second series falls back on the first";
    EXPECT_THAT(worn, ElementsAre(4));
    EXPECT_TRUE(hasMissionHighScore(1002, 5, true));
    EXPECT_FALSE(hasMissionHighScore(1002, 5, false));
    EXPECT_EQ(getMissionHighScoreCloth(3, 5, worn), 0);
    MyTools::setIntegerForKey("account", 8);
    EXPECT_FALSE(hasMissionHighScore(2, 5, true)) << "another player";
}

TEST_F(SettingsTest, StoryProgressIsKeptWorldByWorld) {
    MyTools::setIntegerForKey("account", 7);
    me().newRoomMission = 5;
    me().setNewNpcXml();
    EXPECT_EQ(me().newRoomMission, 1);
    me().saveNewNpcXml(10, 3, 4, false, 99);
    me().saveNewNpcXml(10, 5, 6, true, 98);
    EXPECT_THAT(file("taskInfoNew7.xml"), HasSubstr(R"(<Workld1 ID="1">
        <Item ID="10" X="5" Y="6" isExsit="0" FurnitureUID="98"/>
    </Workld1>)"));
    me().newRoomWorld = 2;
    me().saveNewNpcXml(11, 1, 1, true, 1);
    me().delChildrenFromNpcXml();
    EXPECT_THAT(file("taskInfoNew7.xml"), HasSubstr(R"(<Workld2 ID="2"/>)"));

    write("taskInfoNew7.xml", "<NPC><cut");
    me().saveNewNpcXml(12, 1, 1, true, 1);
    EXPECT_THAT(file("taskInfoNew7.xml"), HasSubstr(R"(<Item ID="12")"));
}

TEST_F(SettingsTest, AHutIsNotedOncePerMission) {
    me().sc_nowRoomID = 1;
    auto* furniture = Array::create();
    for (int room : {1, 2, 1}) {
        auto* piece = furnitureItemDetail::create();
        piece->itemID = 100006;
        piece->roomID = room;
        piece->tiledPoint = {2, 3};
        furniture->add(piece);
    }
    saveHutXml(furniture, 4);
    saveHutXml(furniture, 5);
    saveHutXml(furniture, 4);
    std::string hut = file("hut.xml");
    EXPECT_EQ(hut.find("missionId ID=\"5\""), hut.find("missionId")) << "the newest is the last";
    EXPECT_EQ(hut.rfind("missionId ID=\"4\""), hut.find("missionId ID=\"4\""));
    EXPECT_THAT(hut, HasSubstr(R"(<Furn ID="100006" UID="1002" X="2" Y="3" Orient="0"/>)"));
}

TEST_F(SettingsTest, OldRecordingsAndIconsGo) {
    for (const char* name : {"a.amr", "b.amr.tmp", "keep.txt", "z-head/7_1.png", "z-head/7_2.png", "z-head/8.png",
                             "z-head/9_1.png", "z-head/note.txt"})
        write(name, "x");
    auto age = [&](const char* name, int seconds) {
        std::filesystem::last_write_time(device.folder + name,
                                         std::chrono::file_clock::now() - std::chrono::seconds(seconds));
    };
    device.now = Platform().milliseconds();
    age("z-head/7_1.png", 100);
    age("z-head/9_1.png", 90'000);
    removeVoiceFile();
    removeExpiredHeadIconFile(86'400);
    EXPECT_THAT(files(), testing::Contains("keep.txt"));
    EXPECT_THAT(files(), testing::Each(Not(HasSubstr(".amr"))));
    EXPECT_THAT(files("z-head"), ElementsAre("7_2.png", "8.png", "note.txt"));
}
