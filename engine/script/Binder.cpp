#include "engine/script/Binder.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <typeindex>
#include <unordered_map>

namespace lua {

static const Binding* firstBinding = nullptr;

Binding::Binding(const char* group, void (*declare)(Module&))
    : group(group), declare(declare), next(std::exchange(firstBinding, this)) {}

namespace {

struct BoundClass {
    const char* type;
    IsA isA;
    int depth;  // how many classes stand above it
};

std::unordered_map<std::type_index, BoundClass>& boundClasses() {
    static auto* classes = new std::unordered_map<std::type_index, BoundClass>;
    return *classes;
}

void pushScope(lua_State* state, const char* type) {
    if (type)
        pushMetatable(state, type);
    else
        lua_pushvalue(state, LUA_GLOBALSINDEX);
}

// Types come after their bases, whatever the order in which they were written down.
void declare(lua_State* state, std::vector<Module::Declared>& types, std::size_t index) {
    const char* type = std::exchange(types[index].type, nullptr);
    if (!type) return;
    const char* base = types[index].base;
    if (base) {
        for (std::size_t i = 0; i < types.size(); ++i)
            if (types[i].type && std::string_view(types[i].type) == base) declare(state, types, i);
        pushMetatable(state, base);
        bool known = !lua_isnil(state, -1);
        lua_pop(state, 1);
        if (!known) declareType(state, base, nullptr);
    }
    declareType(state, type, base, types[index].isA);
    if (!types[index].isA) return;
    int depth = 0;
    for (const auto& [info, known] : boundClasses())
        if (base && !std::strcmp(known.type, base)) depth = known.depth + 1;
    boundClasses()[*types[index].info] = {type, types[index].isA, depth};
}

void publish(lua_State* state, const std::string& scriptName, const char* type) {
    auto point = scriptName.find('.');
    lua_pushvalue(state, LUA_GLOBALSINDEX);
    if (point != std::string::npos) {
        lua_getfield(state, -1, scriptName.substr(0, point).c_str());
        lua_replace(state, -2);
    }
    lua_pushstring(state, scriptName.c_str() + (point == std::string::npos ? 0 : point + 1));
    pushMetatable(state, type);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

}  // namespace

void openBindings(lua_State* state, bool (*isWanted)(std::string_view group)) {
    std::vector<const Binding*> bindings;
    for (auto* binding = firstBinding; binding; binding = binding->next)
        if (isWanted(binding->group)) bindings.push_back(binding);

    // Classes that took a name from above may be bound themselves by now.
    std::erase_if(boundClasses(), [](const auto& entry) { return !entry.second.isA; });
    std::vector<Module::Declared> types;
    Module declaring(nullptr, &types);
    for (auto* binding : bindings) binding->declare(declaring);
    auto open = types;
    for (std::size_t i = 0; i < types.size(); ++i) declare(state, open, i);
    // The outer classes first.
    std::stable_partition(types.begin(), types.end(),
                          [](auto& t) { return t.scriptName.find('.') == std::string::npos; });
    for (const auto& type : types) publish(state, type.scriptName, type.type);

    Module binding(state, nullptr);
    for (auto* each : bindings) each->declare(binding);
}

const char* boundType(Object& object) {
    auto& classes = boundClasses();
    auto [found, isNew] = classes.try_emplace(typeid(object), BoundClass{typeName<Object>(), nullptr, 0});
    if (isNew) {  // a class that isn't bound: as the nearest one above it
        BoundClass nearest = found->second;
        for (const auto& [info, known] : classes)
            if (known.isA && known.depth >= nearest.depth && known.isA(&object))
                nearest = {known.type, nullptr, known.depth};
        found->second = nearest;
    }
    return found->second.type;
}

namespace detail {

// Tries the variants of an overloaded function, the last one first. Upvalues: the name, then the variants.
static int callVariant(lua_State* state) {
    int last = 1;
    while (lua_type(state, lua_upvalueindex(last + 1)) == LUA_TLIGHTUSERDATA) ++last;
    tolua_Error error;
    for (int i = last; i > 1; --i) {
        auto call = reinterpret_cast<Call>(lua_touserdata(state, lua_upvalueindex(i)));
        if (int results = call(state, &error); results != kMismatch) return results;
    }
    return raiseMismatch(state, &error);
}

void addFunction(lua_State* state, const char* type, const char* name, lua_CFunction function, Call call) {
    pushScope(state, type);
    lua_pushstring(state, name);
    lua_pushvalue(state, -1);
    lua_rawget(state, -3);
    int earlier = lua_gettop(state);
    lua_pushstring(state, name);
    int variants = 0;
    if (call && lua_iscfunction(state, earlier))
        while (lua_getupvalue(state, earlier, variants + 2)) {
            if (lua_type(state, -1) != LUA_TLIGHTUSERDATA) {
                lua_pop(state, 1);
                break;
            }
            ++variants;
        }
    if (call) lua_pushlightuserdata(state, reinterpret_cast<void*>(call));
    lua_pushcclosure(state, variants ? callVariant : function, 1 + variants + (call ? 1 : 0));
    lua_remove(state, earlier);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

void addVariable(lua_State* state, const char* type, const char* name, lua_CFunction get, lua_CFunction set) {
    pushScope(state, type);
    tolua_variable(state, name, get, set);
    if (set) {
        lua_pushliteral(state, ".set");
        lua_rawget(state, -2);
        lua_pushstring(state, name);
        lua_pushvalue(state, -1);
        lua_pushcclosure(state, set, 1);
        lua_rawset(state, -3);
        lua_pop(state, 1);
    }
    lua_pop(state, 1);
}

void addConstant(lua_State* state, const char* type, const char* name, double value) {
    pushScope(state, type);
    tolua_constant(state, name, value);
    lua_pop(state, 1);
}

static const char* boundName(lua_State* state) { return lua_tostring(state, lua_upvalueindex(1)); }

int raiseMismatch(lua_State* state, tolua_Error* error) {
    // On the stack the text would stand where the missing argument is looked for.
    char text[200];
    std::snprintf(text, sizeof text, "#ferror in function '%s'.", boundName(state));
    tolua_error(state, text, error);
    return 0;
}

int raiseNoSelf(lua_State* state) { return luaL_error(state, "invalid 'self' in function '%s'", boundName(state)); }

int raiseNoOwner(lua_State* state, const char* variable) {
    return luaL_error(state, "invalid 'self' in accessing variable '%s'", variable);
}

int raiseWrongValue(lua_State* state, tolua_Error* error) {
    tolua_error(state, "#vinvalid type in variable assignment.", error);
    return 0;
}

bool isSelf(lua_State* state, const char* type, tolua_Error* error) {
    if (!lua_isnoneornil(state, 1)) return tolua_isusertype(state, 1, type, 0, error);
    *error = {1, 0, type};
    return false;
}

std::string castName(std::string type) {
    for (std::size_t at; (at = type.find("::")) != std::string::npos;) type[at] = type[at + 1] = '_';
    return "__" + type + "__";
}

long long toInteger(double number) { return number > -9.2e18 && number < 9.2e18 ? static_cast<long long>(number) : 0; }

}  // namespace detail
}  // namespace lua
