#pragma once

#include <map>
#include <string>

#include "engine/script/ScriptEngine.h"

// What scripts register to stand in for methods of rooms and figures, under "CLASS_METHOD". It is only kept:
// luaFuncExist answers false for every key, and the methods' own bodies run.
class virtualLuaFuncManager : public Object {
public:
    void registerLuaFunc(const std::string& key, ScriptFunction handler) { handlers_[key] = std::move(handler); }
    void unRegisterLuaFunc(const std::string& key) { handlers_.erase(key); }
    int getLuaFunc(const std::string& key) const;  // the function's id; −1 when there is none
    bool luaFuncExist(const std::string& /*key*/) const { return false; }

private:
    std::map<std::string, ScriptFunction> handlers_;
};
