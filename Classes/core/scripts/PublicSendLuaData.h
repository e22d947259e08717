#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/script/ScriptEngine.h"

// Hands data to global script functions:
//   PublicSendLuaData::getInstance()->callLuaFuncPar("onMessageReceivedLua", {command, bytes});
class PublicSendLuaData {
public:
    static PublicSendLuaData* getInstance();
    static std::optional<std::string> textOf(const Object* value);  // of a script's text or number

    void callLuaFuncPar(const std::string& function, const std::vector<ScriptValue>& values);
    // The result as text, numbers too; "0" when the call failed.
    std::string callLuaFuncParReturn(const std::string& function, const std::vector<ScriptValue>& values);

    // Run a script file, then read its globals.
    std::optional<std::string> getLuaVarString(const std::string& file, const std::string& name);
    std::optional<std::string> getLuaVarOneOfTable(const std::string& file, const std::string& table,
                                                   const std::string& key);
    std::map<std::string, std::string> getLuaVarTable(const std::string& file, const std::string& table);
};
