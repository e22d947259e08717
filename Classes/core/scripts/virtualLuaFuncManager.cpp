#include "Classes/core/scripts/virtualLuaFuncManager.h"

#include "engine/script/Binder.h"

int virtualLuaFuncManager::getLuaFunc(const std::string& key) const {
    auto found = handlers_.find(key);
    return found == handlers_.end() ? -1 : found->second.getId();
}

BIND(app) {
    // Here scripts name a function by its id.
    module.type<virtualLuaFuncManager>("virtualLuaFuncManager", base<Object>)
        .constructor<>()
        .method<[](virtualLuaFuncManager& manager, const std::string& key, int handler) {
            manager.registerLuaFunc(key, ScriptFunction(handler));
        }>("registerLuaFunc")
        .method<&virtualLuaFuncManager::unRegisterLuaFunc>("unRegisterLuaFunc")
        .method<&virtualLuaFuncManager::getLuaFunc>("getLuaFunc")
        .method<&virtualLuaFuncManager::luaFuncExist>("luaFuncExist");
}
