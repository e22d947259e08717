// What the binder's wrappers cost beside the same ones written by hand.

#include "bench/Measure.h"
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

void boundCall(benchmark::State& bench, const std::string& call) {
    auto& engine = ScriptEngine::get();
    lua_State* state = engine.getState();
    lua::openBindings(state, [](std::string_view group) { return group == "script_bench"; });
    auto define = [&](const std::string& name) {
        engine.runString("local add, rename, self, purse = add, rename, self, purse function " + name +
                         "() for i = 1, 1000 do " + call + " end end");
        return [state, name] {
            lua_getglobal(state, name.c_str());
            lua_call(state, 0, 0);
        };
    };
    Purse plain, counted;
    lua_register(state, "add", addByHand);
    lua_register(state, "rename", renameByHand);
    lua_register(state, "self", selfByHand);
    tolua_pushusertype(state, &plain, kPurse);
    lua_setglobal(state, "purse");
    const auto byHand = define("byHand");
    engine.setGlobal("purse", &counted);
    engine.runString("add, rename, self = Purse.add, Purse.rename, Purse.self");
    atMost(bench, "times the one by hand", timesAsLong(bench, define("bound"), byHand), 1.2);
    ScriptEngine::destroy();
}
BENCHMARK_CAPTURE(boundCall, numbers, "add(purse, i, true)")->Iterations(1000);
BENCHMARK_CAPTURE(boundCall, text, "rename(purse, 'coins')")->Iterations(1000);
BENCHMARK_CAPTURE(boundCall, object, "self(purse)")->Iterations(1000);

}  // namespace script_bench
