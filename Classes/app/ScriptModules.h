#pragma once

struct lua_State;

// What the scripts find of the game, opened once a state in this order. All answer 1.
int tolua_Client_open(lua_State* state);  // the game's classes
int luaopen_Client(lua_State* state);
int tolua_Manual_open(lua_State* state);  // requests, downloads, files, byte streams and events
int luaopen_Manual(lua_State* state);
int luaopen_pb(lua_State* state);  // the wire format of protocol messages
