#include <cstring>
#include <fstream>
#include <sstream>

#include "Classes/shop/collections/CAchieveProxy.h"
#include "engine/script/Binder.h"
#include "tests/fixtures/Folders.h"
#include "tests/fixtures/Scripts.h"
#include "tests/fixtures/Stage.h"

namespace {

std::string readBeside(const std::string& name) {
    std::stringstream text;
    text << std::ifstream(sourceFolder() + "/tests/app/" + name).rdbuf();
    return text.str();
}

// emptyValue(class): as an object of that class that has died. A method checks its arguments and then refuses to run.
int emptyValue(lua_State* state) {
    std::memset(lua_newuserdata(state, sizeof(lua::ObjectValue)), 0, sizeof(lua::ObjectValue));
    lua_pushvalue(state, 1);
    lua_setmetatable(state, -2);
    return 1;
}

TEST_F(Stage, ScriptsFindTheWholeInterface) {
    lua_State* state = ScriptEngine::get().getState();
    lua_register(state, "emptyValue", emptyValue);
    lua::Module(state, nullptr).function<[] { return CAchieveProxy::AchieveInfo(); }>("someAchievement");
    std::string list = readBeside("script_interface.txt");
    ASSERT_FALSE(list.empty());
    ScriptEngine::get().setGlobal("interface", list);
    EXPECT_EQ(evaluate(readBeside("script_interface.lua")), "");
}

}  // namespace
