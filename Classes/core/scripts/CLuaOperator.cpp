#include "Classes/core/scripts/CLuaOperator.h"

#include <lua.hpp>

#include "engine/base/Format.h"

bool CLuaOperator::callLuaFunction(const std::string& name, const std::vector<ScriptValue>& arguments) {
    auto result = ScriptEngine::get().callGlobal(name, arguments);
    if (!result) logLine("error running function: %s---%s", name, result.error());
    return static_cast<bool>(result);
}

ScriptFunction CLuaOperator::loadFile(const std::string& path) { return ScriptEngine::get().compileFile(path); }
bool CLuaOperator::doFile(const std::string& path) { return ScriptEngine::get().runFile(path); }

void CLuaOperator::setVaule(const std::string& name, const ScriptValue& value) {
    ScriptEngine::get().setGlobal(name, value);
}

void CLuaOperator::stackDump() {
    constexpr std::size_t kLongestText = 200;
    lua_State* state = ScriptEngine::get().getState();
    std::string line;
    for (int i = 1; i <= lua_gettop(state); ++i) {
        switch (lua_type(state, i)) {
            case LUA_TBOOLEAN: line += lua_toboolean(state, i) ? "true" : "false"; break;
            case LUA_TNUMBER: line += format("%g", lua_tonumber(state, i)); break;
            case LUA_TSTRING: line += std::string_view(lua_tostring(state, i)).substr(0, kLongestText); break;
            default: line += luaL_typename(state, i);
        }
        line += "  ";
    }
    writeLog(line);
}
