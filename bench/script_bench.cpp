// What the binder's wrappers cost beside the same ones written by hand: bound is to take at most 1.2 times as long.
#include <benchmark/benchmark.h>

#include "engine/script/Binder.h"

namespace script_bench {

struct Purse : Object {
    int add(int value, bool twice) { return money += twice ? 2 * value : value; }
    void rename(const char* text) { name = text; }
    Purse* self() { return this; }
    int money = 0;
    const char* name = "";
};

BIND(script_bench) {
    module.type<Purse>("Purse", base<Object>)
        .method<&Purse::add>("add")
        .method<&Purse::rename>("rename")
        .method<&Purse::self>("self");
}

const char* const kPurse = lua::typeName<Purse>();

int addByHand(lua_State* state) {
    tolua_Error error;
    if (!tolua_isusertype(state, 1, kPurse, 0, &error) || !tolua_isnumber(state, 2, 0, &error) ||
        !tolua_isboolean(state, 3, 0, &error) || !tolua_isnoobj(state, 4, &error)) {
        tolua_error(state, "#ferror in function 'add'.", &error);
        return 0;
    }
    auto* self = static_cast<Purse*>(tolua_tousertype(state, 1, nullptr));
    int value = static_cast<int>(tolua_tonumber(state, 2, 0));
    bool twice = tolua_toboolean(state, 3, 0);
    if (!self) tolua_error(state, "invalid 'self' in function 'add'", nullptr);
    tolua_pushnumber(state, self->add(value, twice));
    return 1;
}

int renameByHand(lua_State* state) {
    tolua_Error error;
    if (!tolua_isusertype(state, 1, kPurse, 0, &error) || !tolua_isstring(state, 2, 0, &error) ||
        !tolua_isnoobj(state, 3, &error)) {
        tolua_error(state, "#ferror in function 'rename'.", &error);
        return 0;
    }
    auto* self = static_cast<Purse*>(tolua_tousertype(state, 1, nullptr));
    const char* text = tolua_tostring(state, 2, nullptr);
    if (!self) tolua_error(state, "invalid 'self' in function 'rename'", nullptr);
    self->rename(text);
    return 0;
}

int selfByHand(lua_State* state) {
    tolua_Error error;
    if (!tolua_isusertype(state, 1, kPurse, 0, &error) || !tolua_isnoobj(state, 2, &error)) {
        tolua_error(state, "#ferror in function 'self'.", &error);
        return 0;
    }
    auto* self = static_cast<Purse*>(tolua_tousertype(state, 1, nullptr));
    if (!self) tolua_error(state, "invalid 'self' in function 'self'", nullptr);
    tolua_pushusertype(state, self->self(), kPurse);
    return 1;
}

void run(benchmark::State& bench, const char* call, bool byHand) {
    auto& engine = ScriptEngine::get();
    lua_State* state = engine.getState();
    lua::openBindings(state, [](std::string_view group) { return group == "script_bench"; });
    Purse purse;
    if (byHand) {
        lua_register(state, "add", addByHand);
        lua_register(state, "rename", renameByHand);
        lua_register(state, "self", selfByHand);
        tolua_pushusertype(state, &purse, kPurse);
        lua_setglobal(state, "purse");
    } else {
        engine.setGlobal("purse", &purse);
        engine.runString("add, rename, self = Purse.add, Purse.rename, Purse.self");
    }
    engine.runString("local add, rename, self, purse = add, rename, self, purse function work() for i = 1, 1000 do " +
                     std::string(call) + " end end");
    lua_getglobal(state, "work");
    for (auto _ : bench) {
        lua_pushvalue(state, -1);
        lua_call(state, 0, 0);
    }
    bench.SetItemsProcessed(bench.iterations() * 1000);
    ScriptEngine::destroy();
}

#define PAIR(name, call)                                                   \
    BENCHMARK_CAPTURE(run, name##_byHand, call, true)->MinWarmUpTime(0.1); \
    BENCHMARK_CAPTURE(run, name##_bound, call, false)->MinWarmUpTime(0.1)

PAIR(numbers, "add(purse, i, true)");
PAIR(text, "rename(purse, 'coins')");
PAIR(object, "self(purse)");

}  // namespace script_bench
