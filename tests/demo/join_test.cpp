#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "tests/fixtures/Folders.h"
#include "tests/fixtures/Screen.h"

using testing::HasSubstr;

namespace {

class Joining : public Device {
protected:
    std::filesystem::path folder() const { return device.folder; }
    void bring(const std::string& feature, const std::string& file, const std::string& text) {
        auto path = folder() / (feature.empty() ? "demo" : "demo/features/" + feature) / "content" / file;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    bool run(const std::string& arguments) {
        std::string command = "cd '" + device.folder + "' && DEMO_SOURCE=demo '" + sourceFolder() + "/tools/join.py' ";
        return std::system((command + arguments + " 2>errors").c_str()) == 0;
    }
    std::string read(const std::string& file) {
        std::stringstream text;
        text << std::ifstream(folder() / file).rdbuf();
        return text.str();
    }
};

}  // namespace

TEST_F(Joining, PutsRowsIntoTheirGroupsAndForgetsWhatHasGone) {
    bring("", "table/items.xml", R"(<items><chairs/><section ID="3"><item ID="31"/></section></items>)");
    bring("a", "table/items.xml",
          R"(<items><section ID="3"><item ID="32"/></section><chairs><c ID="1"/></chairs></items>)");
    bring("a", "script/feature/a.lua", "");
    bring("b", "old.png", "picture");
    ASSERT_TRUE(run("") && run("out")) << read("errors");
    EXPECT_THAT(
        read("out/table/items.xml"),
        HasSubstr(R"(<chairs><c ID="1" /></chairs><section ID="3"><item ID="31" /><item ID="32" /></section>)"));
    EXPECT_EQ(read("out/script/game/Features.lua"), "require \"feature.a\"\n");
    EXPECT_EQ(read("out/old.png"), "picture");

    std::filesystem::remove_all(folder() / "demo/features/b");
    ASSERT_TRUE(run("out"));
    EXPECT_FALSE(std::filesystem::exists(folder() / "out/old.png"));
}

TEST_F(Joining, NamesBothFeaturesThatBringTheSame) {
    struct {
        std::string file, first, second;
    } clashes[] = {
        {"string.xml", R"(<r><string name="ok">好</string></r>)", R"(<r><string name="ok">行</string></r>)"},
        {"table/t.xml", R"(<r><g><i ID="1" a="1"/></g></r>)", R"(<r><g><i a="2" ID="1"/></g></r>)"},
        {"plates.txt", "btn 1 1\n", "btn 2 2\n"},
        {"ui/x.png", "a", "b"},
    };
    for (const auto& [file, first, second] : clashes) {
        std::filesystem::remove_all(folder() / "demo");
        bring("a", file, first);
        bring("b", file, second);
        EXPECT_FALSE(run("")) << file;
        EXPECT_THAT(read("errors"), HasSubstr("features/a/content/" + file));
        EXPECT_THAT(read("errors"), HasSubstr("features/b/content/" + file));
    }
}
