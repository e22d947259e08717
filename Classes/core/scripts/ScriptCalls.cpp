#include "Classes/core/scripts/ScriptCalls.h"

#include <lua.hpp>

#include "engine/base/Format.h"

ScriptResult callScriptsWith(std::string_view statement, const std::vector<ScriptValue>& arguments) {
    ScriptEngine& scripts = ScriptEngine::get();
    lua_State* state = scripts.getState();
    const std::string source(statement);
    if (luaL_loadstring(state, source.c_str()) != 0) logError("%s", lua_tostring(state, -1));
    ScriptFunction chunk = ScriptEngine::toFunction(state, -1);
    lua_pop(state, 1);
    return scripts.call(chunk, arguments);
}
