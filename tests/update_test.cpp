// Updates from a real server on loopback, honest and not.
#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Classes/app/CHotUpdate.h"
#include "Classes/app/UpdateFolder.h"
#include "demo/server/UpdateServer.h"
#include "engine/io/Files.h"
#include "engine/io/Http.h"
#include "engine/io/Settings.h"
#include "engine/script/ScriptEngine.h"
#include "tests/Screen.h"
#include "tools/PackageWriter.h"

using testing::ElementsAre;
using testing::IsEmpty;

// ---- The rules

TEST(UpdateRules, VersionsCompareByFourNumbers) {
    struct Case {
        const char *a, *b;
        int expected;
    };
    for (auto [a, b, expected] : {Case{"1.0.0", "1.0.0", 0},
                                  {"1.2", "1.2.0.1", -1},
                                  {"1.2.0.0.9", "1.2.0.0.1", 0},
                                  {"1.10", "1.9.9", 1},
                                  {"1.0.300", "1.0.299", 1},
                                  {"", "0.0.1", -1},
                                  {"", "", 0},
                                  {"1.0.3\r", "1.0.3", 0}}) {
        EXPECT_EQ(compareVersions(a, b), expected) << a << " " << b;
        // Swapping the arguments must exactly negate the result.
        EXPECT_EQ(compareVersions(b, a), -expected) << a << " " << b;
    }
}

TEST(UpdateRules, PicksWhatIsNewAndMissing) {
    UpdateList list;
    // A line holds a version, then names, sizes and MD5 sums, which are split at '|' and paired by
    // position. A size of -1 asks for deletion, as for gone.zpk, and a missing size counts as 0,
    // as for nosize.
    list.parseServerDownloadFile(
        "1.0.2 old.zpk 1 d0\n"
        "\r\n"
        "1.0.3 a.zpk|gone.zpk|here.zpk 2.5|-1|4 d1|d2|d3\r\n"
        "1.0.4 a.zpk|b.temp|nosize 9|0.5 d4\r"
        "1.0.4  shifted 1 d5\n"
        "1.0.5");
    // Only versions above 1.0.2 count, so old.zpk stays out, and here.zpk is skipped because it is
    // already local.
    auto choice = pickDownloadFileLst({"here.zpk"}, list, "1.0.2");
    EXPECT_THAT(choice.downloadList, ElementsAre("a.zpk", "b.temp", "nosize"));
    EXPECT_THAT(choice.deleteList, ElementsAre("gone.zpk"));
    // a.zpk is listed twice and its first listing wins, so the sum is 2.5 + 0.5 + 0 = 3 and its
    // MD5 is d1, not d4.
    EXPECT_EQ(choice.totalDownSize, 3);
    EXPECT_EQ(list.getMD5ByFileName("a.zpk"), "d1");
    EXPECT_EQ(list.getListedName("b.zip"), "b.temp");
    EXPECT_FALSE(list.offers("gone.zpk"));
    EXPECT_EQ(list.getTotalSize(), 1 + 2.5f - 1 + 4 + 9 + 0.5f);

    // b.zip is the local name of the listed b.temp, so having it spares that download. here.zpk is
    // missing now but belongs to 1.0.3, which is no longer newer.
    choice = pickDownloadFileLst({"b.zip"}, list, "1.0.3");
    EXPECT_THAT(choice.downloadList, ElementsAre("a.zpk", "nosize"));
    EXPECT_THAT(choice.deleteList, ElementsAre("gone.zpk")) << "whatever the version";
}

TEST(UpdateRules, NoNameLeadsOutOfTheFolder) {
    for (std::string name :
         {"../a", "/etc/a", "a/../../b", "a\\b", "a\x01", "a/", "version.txt", "Test.txt", "local_version.txt"}) {
        UpdateList list;
        // The refused name still takes up its place in the line: b.zpk must keep the second sum,
        // d2, rather than move up to d1.
        list.parseServerDownloadFile("1.0.9 " + name + "|b.zpk 1|1 d1|d2");
        list.parseServerDownloadFile("1.0.9 " + name + " -1 d");
        auto choice = pickDownloadFileLst({}, list, "1");
        EXPECT_THAT(choice.downloadList, ElementsAre("b.zpk")) << name;
        EXPECT_THAT(choice.deleteList, IsEmpty()) << name;
        EXPECT_EQ(list.getMD5ByFileName("b.zpk"), "d2");
        // Names read back from the local list pass the same check as those from the server.
        EXPECT_THAT(parseLocalDownloadFile(name + "\nb.zpk\n"), ElementsAre("b.zpk")) << name;
    }
}

// ---- Whole updates

namespace {

// Makes a package whose only file is hello.txt, so a test can tell from that file's content
// whether the package is in use.
std::string package(const std::string& content) {
    PackageWriter writer;
    writer.add("hello.txt", content);
    return writer.finish();
}

// Runs the real updater against a server owned by the fixture. Each test starts at version 1.0.0,
// offers files on the server, calls run and then looks at the result, the update folder and the
// server's requests.
class Update : public Screen {
protected:
    void SetUp() override {
        Screen::SetUp();
        show(Node::create());
        Settings::get().set("update.address", server.getAddress());
        // The global reloads exists only once something has called reload, which is how a test
        // sees that the update reloaded the scripts.
        ScriptEngine::get().runString("function reload() reloads = (reloads or 0) + 1 end");
        write("local_version.txt", "1.0.0");
    }
    void TearDown() override {
        // The updater goes first, then the HTTP client and the script engine; the base class, set
        // up first, comes last.
        CHotUpdate::destoryInstance();
        HttpClient::get().stop();
        ScriptEngine::destroy();
        Screen::TearDown();
    }

    static void write(const std::string& name, const std::string& content) { UpdateFolder::write(name, content); }
    static std::string file(const std::string& name) { return UpdateFolder::read(name); }
    static std::string found(const std::string& name) { return Files::get().getFileContent(name); }

    // The result and value of one update.
    std::pair<int, int> run(const std::function<void(CHotUpdate&)>& start = [](CHotUpdate& update) {
        update.startUpdate("download_files.txt", nullptr);
    }) {
        // -9 marks that no result has come yet, so the loop below ends with the first callback
        // that brings another code.
        std::pair<int, int> result{-9, -9};
        update().setCallback([&](int code, int value) { result = {code, value}; });
        start(update());
        waitUntil([&] { return result.first != -9; });
        // The callback holds a reference to the local result, so it must be removed before this
        // function returns.
        update().setCallback({});
        return result;
    }
    void waitUntil(const std::function<bool()>& condition) {
        // Gives up after 10,000 rounds of at least a millisecond each, so a stuck update fails the
        // test after ten seconds or more instead of hanging it.
        for (int i = 0; i < 10'000 && !condition(); ++i) {
            frames();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // A failed ASSERT leaves only this function. The caller goes on, and run then returns its
        // -9 pair, which matches neither expected result.
        ASSERT_TRUE(condition()) << device.log;
    }
    // Starts the game anew.
    void restart() {
        // The server is a member of the fixture and lives on, so its requests from before the
        // restart still count.
        CHotUpdate::destoryInstance();
        Files::get().reset();
        Files::get().setAssetFolder(DEMO_CONTENT);
    }
    int requestsFor(const std::string& name) {
        int count = 0;
        // The path must continue with the timestamp right after the name, so a longer name with
        // the same beginning isn't counted.
        for (const auto& request : server.requests()) count += request.path.starts_with("/" + name + "?timestamp=");
        return count;
    }
    CHotUpdate& update() { return *CHotUpdate::getInstancePtr(); }

    UpdateServer server;
    const std::pair<int, int> kNothingNew{0, 0}, kUpdated{2, 0};
};

}  // namespace

TEST_F(Update, BringsPackagesAndFiles) {
    server.offer("1.0.1", "a.zpk", package("one"));
    server.offer("1.0.2", "table/new.xml", "<a/>");
    server.offer("1.0.2", "empty", "");
    server.offer("1.0.2", "x.temp", "zipped");
    EXPECT_EQ(run(), kUpdated);
    EXPECT_EQ(found("hello.txt"), "one");
    EXPECT_EQ(found("table/new.xml"), "<a/>");
    EXPECT_EQ(file("x.zip"), "zipped");
    // The list keeps the order of the offers and holds local names: x.temp is entered as x.zip.
    EXPECT_EQ(file("local_download_files.txt"), "a.zpk\ntable/new.xml\nempty\nx.zip\n");
    EXPECT_EQ(update().getLocalVersion(), "1.0.2");
    EXPECT_EQ(ScriptEngine::get().getGlobal("reloads").get() != nullptr, true);

    restart();
    EXPECT_EQ(run(), kNothingNew);
    EXPECT_EQ(found("hello.txt"), "one");
    // Still one request after two runs: the x.zip in the local list stands for the server's
    // x.temp.
    EXPECT_EQ(requestsFor("x.temp"), 1);

    server.retire("1.0.3", "a.zpk");
    EXPECT_EQ(run(), kUpdated);
    // Retiring the package also takes its content out of use, so hello.txt is no longer found.
    EXPECT_EQ(found("hello.txt"), "");
    EXPECT_EQ(file("local_download_files.txt"), "table/new.xml\nempty\nx.zip\n");
}

TEST_F(Update, ResumesAfterTheGameEnded) {
    // With 300,003 bytes the file exceeds the default chunk of 262,144, so it is stored in two
    // chunks.
    std::string content = package(std::string(300'000, 'x') + "end");
    server.offer("1.0.1", "a.zpk", content);
    // The .part file holds what an earlier run had received. Its 100 bytes, numbered 0 to 99, make
    // the next request start at byte 100.
    write("a.zpk.part", content.substr(0, 100));
    EXPECT_EQ(run(), kUpdated);
    EXPECT_EQ(server.requests().back().headers["range"], "bytes=100-");
    EXPECT_EQ(file("a.zpk"), content);
}
