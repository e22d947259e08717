#pragma once

#include <string_view>
#include <vector>

#include "engine/script/ScriptEngine.h"

// What native code asks of the scripts. Arguments arrive as values, never as source, so any text is safe in them.

// Runs a fixed statement in which "..." stands for the arguments:  callScripts("smgr:closeView(...)", name)
ScriptResult callScriptsWith(std::string_view statement, const std::vector<ScriptValue>& arguments);
template <class... Args>
ScriptResult callScripts(std::string_view statement, const Args&... args) {
    return callScriptsWith(statement, {ScriptValue(args)...});
}

// game:sendNotification(Notification.NAME, …)
template <class... Args>
void notifyScripts(const std::string& name, const Args&... args) {
    callScripts("game:sendNotification(Notification[...], select(2, ...))", name, args...);
}

// smgr:showView(VIEW, …)
template <class... Args>
void showScriptView(const std::string& view, const Args&... args) {
    callScripts("smgr:showView(...)", view, args...);
}

// smgr:showModule(MODULE, …)
template <class... Args>
void showScriptModule(const std::string& module, const Args&... args) {
    callScripts("smgr:showModule(...)", module, args...);
}

// require("game.Command.COMMAND").new(…):execute()
template <class... Args>
void runScriptCommand(const std::string& command, const Args&... args) {
    callScripts("require((...)).new(select(2, ...)):execute()", "game.Command." + command, args...);
}

// game:getModel(MODEL):METHOD(…)
template <class... Args>
ScriptResult callScriptModel(const std::string& model, const std::string& method, const Args&... args) {
    return callScripts(
        "local name, method = ... local model = game:getModel(name) return model[method](model, select(3, ...))", model,
        method, args...);
}
