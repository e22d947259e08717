/*
 * Wraps engine objects and other native pointers in Lua userdata whose metatables are registered
 * through tolua++. declareType prepares a type's metatables; pushing an object first looks it up
 * by id in the table of values that its metatable leads to, and makes a userdata only when none is
 * found. Values refer to objects weakly, and when an object goes, objectGone clears the registry
 * entries that kept its values. openObjects has to run before anything is pushed, since it makes
 * the registry table and installs that hook.
 */
#include "engine/script/ScriptObjects.h"

#include <tolua++.h>

#include <new>
#include <string>

namespace lua {
namespace {

// Only the address counts, here and for the keys below: as light userdata it can't clash with a
// string key of tolua++ or a script.
const char kMark = 0;

// In the metatable of a type: its values by object id, weak, shared by all types with the same root. A type that
// scripts know under another root than its class has is another value.
const char kValues = 0;
// There too: the type's IsA.
const char kIsA = 0;
// In the registry: what keeps the values of living objects, by object id; further values of the same object stand 2^32
// apart.
const char kKept = 0;
// An object with id 7 and two values has the keys 7 and 4294967303, both of which a double holds
// exactly.
constexpr double kNext = 4294967296.0;

// objectGone is handed nothing but the object, so it finds the state here; null turns it off.
lua_State* current = nullptr;

void rawGet(lua_State* state, int table, const char* key) {
    lua_pushlightuserdata(state, const_cast<char*>(key));
    // The pushed key moves a relative index by one, so -1 becomes -2. Absolute indices and
    // pseudo-indices such as the registry stay as they are.
    lua_rawget(state, table < 0 && table > LUA_REGISTRYINDEX ? table - 1 : table);
}

ObjectValue* valueAt(lua_State* state, int index) {
    // The size is compared before the mark is read, as a smaller userdata of another library may
    // have no mark to read.
    if (lua_type(state, index) != LUA_TUSERDATA || lua_objlen(state, index) != sizeof(ObjectValue)) return nullptr;
    auto* value = static_cast<ObjectValue*>(lua_touserdata(state, index));
    return value->mark == &kMark ? value : nullptr;
}

PlainValue* plainAt(lua_State* state, int index) {
    static_assert(sizeof(PlainValue) != sizeof(ObjectValue), "their sizes tell them apart");
    if (lua_type(state, index) != LUA_TUSERDATA || lua_objlen(state, index) != sizeof(PlainValue)) return nullptr;
    return static_cast<PlainValue*>(lua_touserdata(state, index));
}

int collect(lua_State* state) {
    if (auto* value = valueAt(state, 1)) {
        // Without its mark the memory no longer passes for an object's value.
        value->mark = nullptr;
        Object* object = value->owned ? value->object.get() : nullptr;
        value->~ObjectValue();
        // The share is dropped last, because this may destroy the object; the pointer was copied
        // above since the value is gone by now.
        if (object) object->release();
    } else if (plainAt(state, 1)) {
        endValue(state, 1);
    }
    return 0;
}

void objectGone(Object* object) {
    lua_State* state = current;
    // lua_checkstack returns false where luaL_checkstack would raise a Lua error.
    if (!state || !lua_checkstack(state, 6)) return;
    rawGet(state, LUA_REGISTRYINDEX, &kKept);
    for (double key = object->getId();; key += kNext) {
        lua_pushnumber(state, key);
        lua_rawget(state, -2);
        bool kept = !lua_isnil(state, -1);
        lua_pop(state, 1);
        // The first empty key ends the walk, which is enough because keep fills the keys without
        // gaps.
        if (!kept) break;
        lua_pushnumber(state, key);
        lua_pushnil(state);
        lua_rawset(state, -3);
    }
    lua_pop(state, 1);
}

// Keeps the value on top of the stack until its object is gone.
void keep(lua_State* state, Object* object) {
    rawGet(state, LUA_REGISTRYINDEX, &kKept);
    double key = object->getId();
    for (;; key += kNext) {
        lua_pushnumber(state, key);
        lua_rawget(state, -2);
        bool free = lua_isnil(state, -1);
        lua_pop(state, 1);
        if (free) break;
    }
    lua_pushnumber(state, key);
    // The stack is now value, table, key, so the value lies at -3; after this push the table does.
    lua_pushvalue(state, -3);
    lua_rawset(state, -3);
    lua_pop(state, 1);
}

// Stack: …, metatable of `type`, values, value. A value whose type isn't `type` or derived from it becomes one: the
// object turned out to be more than it was given out as.
void specialise(lua_State* state, const char* type) {
    lua_getmetatable(state, -1);
    if (!lua_rawequal(state, -1, -4)) {
        lua_getfield(state, LUA_REGISTRYINDEX, "tolua_super");
        // tolua_super maps a metatable to the names of the types above it. A value first pushed as
        // "Object" and now as a derived type doesn't find that name there and gets the new
        // metatable; the other way round it keeps the more special one.
        lua_pushvalue(state, -2);
        lua_rawget(state, -2);
        if (lua_istable(state, -1))
            lua_getfield(state, -1, type);
        else
            lua_pushnil(state);
        if (!lua_toboolean(state, -1)) {
            lua_pushvalue(state, -7);
            lua_setmetatable(state, -6);
        }
        lua_pop(state, 3);
    }
    lua_pop(state, 1);
}

// tolua.cast(value, type): nil when it is no such thing.
int cast(lua_State* state) {
    const char* type = luaL_checkstring(state, 2);
    if (!valueAt(state, 1)) {
        tolua_Error error;
        lua_pushvalue(state, 1);
        // The check answers 1 or 0, which serves as the number of results: the value pushed above,
        // or nothing.
        return tolua_isusertype(state, 1, type, 0, &error);
    }
    pushMetatable(state, type);
    bool known = !lua_isnil(state, -1);
    if (known) rawGet(state, -1, &kIsA);
    auto isA = known ? reinterpret_cast<IsA>(lua_touserdata(state, -1)) : nullptr;
    Object* object = objectAt(state, 1);
    // No result reads as nil in the script. This also covers an object that is gone, an unknown
    // type and a type declared without an isA.
    if (!object || !isA || !isA(object)) return 0;
    pushObject(state, object, type);
    return 1;
}

// Leaves the value; true when it is new.
bool pushValue(lua_State* state, Object* object, const char* type, bool owned) {
    luaL_checkstack(state, 12, nullptr);
    pushMetatable(state, type);
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        // A type not declared yet is made on first use, below the type that scripts know the
        // object's class by.
        declareType(state, type, boundType(*object));
        pushMetatable(state, type);
    }
    rawGet(state, -1, &kValues);
    int id = static_cast<int>(object->getId());
    lua_rawgeti(state, -1, id);
    bool isNew = lua_isnil(state, -1);
    if (isNew) {
        lua_pop(state, 1);
        new (lua_newuserdata(state, sizeof(ObjectValue))) ObjectValue{object, &kMark, owned};
        lua_pushvalue(state, -3);
        lua_setmetatable(state, -2);
        // tolua++ takes this environment to mean that there is no table yet for fields added by
        // scripts, and makes one at the first such field.
        lua_pushvalue(state, TOLUA_NOPEER);
        lua_setfenv(state, -2);
        lua_pushvalue(state, -1);
        lua_rawseti(state, -3, id);
        object->setScriptValue(true);
    } else {
        specialise(state, type);
    }
    // Puts the value in the metatable's place, so that after the pop the stack has grown by the
    // value alone.
    lua_replace(state, -3);
    lua_pop(state, 1);
    return isNew;
}

}  // namespace

void openObjects(lua_State* state) {
    lua_pushlightuserdata(state, const_cast<char*>(&kKept));
    lua_newtable(state);
    lua_rawset(state, LUA_REGISTRYINDEX);
    declareType(state, "Object", nullptr);

    // The global tolua table must exist by now; its own cast is replaced.
    lua_getglobal(state, "tolua");
    lua_pushcfunction(state, cast);
    lua_setfield(state, -2, "cast");
    lua_pop(state, 1);

    current = state;
    onScriptedObjectGone = objectGone;
}

void closeObjects(lua_State* state) {
    // From here on objectGone returns at once, so objects that die while the state closes or later
    // don't touch it.
    if (current == state) current = nullptr;
}

void pushMetatable(lua_State* state, const char* type) { lua_getfield(state, LUA_REGISTRYINDEX, type); }

void declareType(lua_State* state, const char* type, const char* base, IsA isA) {
    // Both names are set up below, so either spelling declares the pair.
    if (std::string_view(type).starts_with("const ")) type += 6;
    luaL_checkstack(state, 12, nullptr);
    tolua_usertype(state, type);
    lua_newtable(state);  // where the class would become visible
    tolua_cclass(state, type, type, base ? base : "", nullptr);
    lua_pop(state, 1);

    if (base)
        pushMetatable(state, base);
    else
        lua_newtable(state);
    // Taking over the base's table lets an object be found again whichever type of its family it
    // is pushed as. A root gets a new one with weak values, which alone keeps nothing from being
    // collected.
    rawGet(state, -1, &kValues);
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        lua_newtable(state);
        lua_newtable(state);
        lua_pushliteral(state, "v");
        lua_setfield(state, -2, "__mode");
        lua_setmetatable(state, -2);
    }
    for (const auto& name : {std::string(type), "const " + std::string(type)}) {
        pushMetatable(state, name.c_str());
        lua_pushlightuserdata(state, const_cast<char*>(&kValues));
        lua_pushvalue(state, -3);
        lua_rawset(state, -3);
        lua_pushlightuserdata(state, const_cast<char*>(&kIsA));
        lua_pushlightuserdata(state, reinterpret_cast<void*>(isA));
        lua_rawset(state, -3);
        // Takes the place of the collector that tolua++ sets, as collect knows both layouts used
        // here.
        lua_pushliteral(state, "__gc");
        lua_pushcfunction(state, collect);
        lua_rawset(state, -3);
        lua_pop(state, 1);
    }
    lua_pop(state, 2);
}

// Only a new value is entered in the registry; pushing the same one again adds no second entry.
void pushObject(lua_State* state, Object* object, const char* type) {
    if (!object)
        lua_pushnil(state);
    else if (pushValue(state, object, type, false))
        keep(state, object);
}

// Not entered in the registry: the entry would keep the value, and the value's share the object,
// so neither would ever go.
void pushOwnedObject(lua_State* state, Object* object, const char* type) { pushValue(state, object, type, true); }

Object* objectAt(lua_State* state, int index) {
    auto* value = valueAt(state, index);
    return value ? value->object.get() : nullptr;
}

// Makes a new userdata at each call, so two pushes of one pointer give two values, unlike with
// engine objects.
void pushPlain(lua_State* state, void* pointer, std::shared_ptr<void> owner, const char* type) {
    if (!pointer) return lua_pushnil(state);
    luaL_checkstack(state, 12, nullptr);
    pushMetatable(state, type);
    if (lua_isnil(state, -1)) {
        lua_pop(state, 1);
        declareType(state, type, nullptr);
        pushMetatable(state, type);
    }
    new (lua_newuserdata(state, sizeof(PlainValue))) PlainValue{pointer, std::move(owner)};
    lua_insert(state, -2);
    lua_setmetatable(state, -2);
    lua_pushvalue(state, TOLUA_NOPEER);
    lua_setfenv(state, -2);
}

std::shared_ptr<void> ownerAt(lua_State* state, int index) {
    if (Object* object = objectAt(state, index)) {
        object->retain();
        // The shared pointer stands for one share of the object, taken above and given back by the
        // deleter.
        return {object, [](Object* object) { object->release(); }};
    }
    auto* value = plainAt(state, index);
    return value ? value->owner : nullptr;
}

void endValue(lua_State* state, int index) {
    if (auto* value = plainAt(state, index)) {
        // The userdata itself stays with the script, now empty; its later collection comes here
        // again and finds nothing left to drop.
        value->pointer = nullptr;
        value->owner.reset();
    } else if (auto* value = valueAt(state, index); value && value->object) {
        // Cleared before the release, so that collect doesn't drop the same share again.
        value->owned = false;
        value->object->release();
    }
}

}  // namespace lua
