#include "Classes/app/ScriptModules.h"

#include "engine/script/Binder.h"

int tolua_Client_open(lua_State* state) {
    lua::openBindings(state, [](std::string_view group) { return group != "engine" && group != "manual"; });
    return 1;
}

int luaopen_Client(lua_State* state) { return tolua_Client_open(state); }

int tolua_Manual_open(lua_State* state) {
    lua::openBindings(state, [](std::string_view group) { return group == "manual"; });
    return 1;
}

int luaopen_Manual(lua_State* state) { return tolua_Manual_open(state); }
