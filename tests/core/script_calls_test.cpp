#include "Classes/core/scripts/ScriptCalls.h"
#include "tests/fixtures/Player.h"

namespace {
using ScriptCalls = Player;
}

TEST_F(ScriptCalls, HandOverAnyTextAsAValue) {
    ScriptEngine::get().runString(R"(
        local function note(_, ...) heard = table.concat({...}, "|") end
        Notification = {Greet = "greet"}
        game = {sendNotification = note, getModel = function(_, name) return {["set" .. name] = note} end}
        package.loaded["game.Command.Wave"] = {new = function(...)
            local given = {...}
            return {execute = function() note(nil, unpack(given)) end}
        end})");
    const std::string hostile = "\") error(\"%s\n";
    auto heard = [] { return callScripts("return heard").text(); };
    notifyScripts("Greet", hostile, 2);
    EXPECT_EQ(heard(), "greet|" + hostile + "|2");
    runScriptCommand("Wave", 1, hostile);
    EXPECT_EQ(heard(), "1|" + hostile);
    callScriptModel("User", "setUser", hostile);
    EXPECT_EQ(heard(), hostile);
}
