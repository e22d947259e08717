// Where files are found, and that writing one never leaves half of it.
#include "engine/io/Files.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include "engine/io/Settings.h"
#include "tests/fixtures/Screen.h"

class FilesTest : public Device {
protected:
    void save(const std::string& name, const std::string& content) {
        ASSERT_TRUE(files.write(device.folder + name, content));
    }
    Files& files = Files::get();
};

TEST_F(FilesTest, SearchesPathsInOrderThenTheAssets) {
    save("new/a.txt", "new");
    save("shipped/a.txt", "shipped");
    save("shipped/script/b.txt", "script");
    files.setAssetFolder(device.folder + "shipped");
    EXPECT_EQ(files.getFileContent("a.txt"), "shipped");
    files.setSearchPaths({device.folder + "new", "script"});
    EXPECT_THAT(files.getSearchPaths(), testing::ElementsAre(device.folder + "new/", "script/"));
    EXPECT_EQ(files.getFileContent("a.txt"), "new");
    EXPECT_EQ(files.fullPath("a.txt"), device.folder + "new/a.txt");
    EXPECT_EQ(files.getFileContent("b.txt"), "script");
    EXPECT_EQ(files.size("b.txt"), 6);
    save("new/script/b.txt", "downloaded");
    EXPECT_EQ(files.getFileContent("b.txt"), "downloaded") << "it covers the asset of its path";
    std::filesystem::remove(device.folder + "new/a.txt");
    EXPECT_EQ(files.getFileContent("a.txt"), "shipped") << "a remembered answer may be gone";
    save("new/a.txt", "newer");
    EXPECT_EQ(files.getFileContent("a.txt"), "newer") << "a written file covers others at once";
    save("new/only.txt", "");
    EXPECT_TRUE(files.exists("only.txt"));
    std::filesystem::remove(device.folder + "new/only.txt");
    EXPECT_FALSE(files.exists("only.txt"));
}

TEST_F(FilesTest, AnswersNothingForWhatIsMissing) {
    for (const char* name : {"", "missing", "/missing/x", "/", "white_2x2_image"}) {
        EXPECT_FALSE(files.exists(name)) << name;
        EXPECT_FALSE(files.read(name)) << name;
        EXPECT_EQ(files.getFileContent(name), "") << name;
        EXPECT_EQ(files.size(name), -1) << name;
        EXPECT_EQ(files.fullPath(name), name);
    }
    files.addSearchPath(device.folder);
    EXPECT_FALSE(files.exists(".")) << "a folder is no file";
}

TEST_F(FilesTest, AFileThatCantBeWrittenLeavesTheOldOne) {
    save("dir/a", std::string(100'000, 'x'));
    EXPECT_EQ(files.size(device.folder + "dir/a"), 100'000);
    EXPECT_FALSE(files.write(device.folder + "dir/a/b", "under a file"));
    EXPECT_FALSE(files.write(device.folder + "dir", "over a folder"));
    EXPECT_EQ(files.size(device.folder + "dir/a"), 100'000);
    EXPECT_FALSE(std::filesystem::exists(device.folder + "dir.new"));

    ASSERT_TRUE(files.write(device.folder + "secret", "", Files::Readers::Owner));
    struct stat status;
    ASSERT_EQ(::stat((device.folder + "secret").c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600U);
}

TEST_F(FilesTest, SettingsAreReadHoweverAnEditorHasSavedThem) {
    replaceFile("settings.conf",
                "\xEF\xBB\xBF"
                "first = a\r\n# second = b\r\n\tthird=c = d \r\n");
    Settings::get().reload();
    EXPECT_EQ(Settings::get().text("first"), "a");
    EXPECT_EQ(Settings::get().text("second"), "");
    EXPECT_EQ(Settings::get().text("third"), "c = d");
}

TEST(Files, KnowsNamesThatLeaveTheirFolder) {
    for (const char* name : {"a.zpk", "ui/a b.png", "..a/b..", "dir/", "图/一.png"})
        EXPECT_TRUE(isInnerName(name)) << name;
    for (const char* name : {"", "/etc/passwd", "..", "a/../../b", "a//b", "./a", "a\\..\\b", "a\nb", "a/.."})
        EXPECT_FALSE(isInnerName(name)) << name;
}
