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
