#include <gmock/gmock.h>

#include <lua.hpp>

#include "engine/io/Files.h"
#include "engine/script/ScriptEngine.h"
#include "tests/Screen.h"

using testing::HasSubstr;

// Scripts without a screen.
struct Script : testing::Test {
    Script() { setPlatform(&device); }
    ~Script() override {
        ScriptEngine::destroy();
        Files::get().reset();
        setPlatform(nullptr);
        std::filesystem::remove_all(folder);
    }
    ScriptEngine& engine = ScriptEngine::get();
    TestPlatform device;
    std::filesystem::path folder;

    void writeScript(const std::string& name, const std::string& text) {
        if (folder.empty()) {
            folder = std::filesystem::temp_directory_path() / ("script-" + std::to_string(getpid()));
            Files::get().addSearchPath(folder.string());
        }
        auto path = folder / name;
        ASSERT_TRUE(Files::get().write(path.string(), text));
    }
};

TEST_F(Script, AnErrorIsReportedWithItsTracebackAndTheGameGoesOn) {
    EXPECT_FALSE(engine.runString("local function buy() error('no money') end buy()"));
    EXPECT_THAT(device.log, HasSubstr("no money"));
    EXPECT_THAT(device.log, HasSubstr("stack traceback"));
    EXPECT_TRUE(engine.runString("x = 1"));
}

TEST_F(Script, TheScriptsOwnReporterIsToldFirst) {
    engine.runString("function __G__TRACKBACK__(text) told = text end");
    std::string native;
    engine.setErrorHandler([&](const std::string& text) { native = text; });
    engine.runString("error('broken', 0)");
    EXPECT_EQ(engine.getGlobal("told").get() ? dynamic_cast<String*>(engine.getGlobal("told").get())->value : "",
              "broken");
    EXPECT_THAT(native, HasSubstr("broken"));
}

TEST_F(Script, TextsArriveWhateverTheyHold) {
    std::string hostile = "\") os.exit() --\\ \n\r";
    hostile += '\0';
    hostile += "1你好";
    engine.runString("text = " + lua::quote(hostile));
    EXPECT_EQ(dynamic_cast<String*>(engine.getGlobal("text").get())->value, hostile);
    EXPECT_EQ(lua::quote("plain"), "\"plain\"");
}

TEST_F(Script, FunctionsAreHeldUntilTheLastCopyGoes) {
    engine.runString(
        "gone = setmetatable({}, {__mode = 'k'}) function make() local f = function(a, b) return a + b, 'x' end "
        "gone[f] = true return f end");
    ScriptFunction add;
    {
        engine.runString("held = make()");
        lua_State* state = engine.getState();
        lua_getfield(state, LUA_GLOBALSINDEX, "held");
        add = ScriptEngine::toFunction(state, -1);
        lua_pop(state, 1);
        engine.runString("held = nil collectgarbage()");
    }
    auto sum = add({2, 3.5});
    EXPECT_EQ(sum.number(), 5.5);
    EXPECT_EQ(sum.get<String>(1)->value, "x");
    add = nullptr;
    engine.runString("collectgarbage() left = next(gone) ~= nil");
    EXPECT_FALSE(dynamic_cast<Boolean*>(engine.getGlobal("left").get())->value);
}

TEST_F(Script, CallsByNameTakeFieldsAndMethods) {
    engine.runString("shop = {open = function(a, b) return a == shop and b or a end}");
    EXPECT_EQ(engine.callGlobal("shop.open", {"x"}).text(), "x");
    EXPECT_EQ(engine.callGlobal("shop:open", {"x"}).text(), "x");
    EXPECT_FALSE(engine.callGlobal("nothing.open"));
    EXPECT_FALSE(engine.callGlobal("nothing"));
    EXPECT_EQ(lua_gettop(engine.getState()), 0);
}

TEST_F(Script, ModulesAndFilesComeThroughTheFileUtilities) {
    writeScript("script/game/shop.lua", "return {price = 7}");
    writeScript("script/main.lua", "price = require('game.shop').price");
    writeScript("script/broken.lua", "this is no script");
    engine.addModulePath("script");
    EXPECT_TRUE(engine.runFile("script/main.lua"));
    EXPECT_EQ(dynamic_cast<Double*>(engine.getGlobal("price").get())->value, 7);
    EXPECT_FALSE(engine.runFile("script/broken.lua"));
    EXPECT_THAT(device.log, HasSubstr("broken.lua"));
    EXPECT_FALSE(engine.runFile("script/absent.lua"));
    EXPECT_THAT(device.log, HasSubstr("absent.lua"));
}
