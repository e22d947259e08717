#pragma once

#include <tolua++.h>

#include <concepts>
#include <string>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/base/Method.h"
#include "engine/script/ScriptEngine.h"
#include "engine/script/ScriptObjects.h"
#include "engine/script/TypeName.h"

class Node;

// How arguments and results of bound functions pass between C++ and the scripts. For the binder.
namespace lua::detail {

long long toInteger(double number);  // toward zero

template <class T>
concept Counted = std::derived_from<std::remove_cv_t<T>, Object>;
template <class T>
concept Text = std::same_as<T, std::string> || std::same_as<T, std::string_view> || std::same_as<T, const char*> ||
    std::same_as<T, char*>;
template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;

template <class T>
concept TakesAnyNumber = !std::is_enum_v<T> || requires {
    T{std::underlying_type_t<T>()};
};

// A value in memory of the scripts. Its pointer comes first, as in a value that only points.
template <class T>
struct Box {
    T* pointer;
    T value;
};

template <class T>
int collectBox(lua_State* state) {
    if constexpr (std::is_destructible_v<T> && !std::is_abstract_v<T>)
        if (lua_objlen(state, 1) == sizeof(Box<T>)) {
            auto* box = static_cast<Box<T>*>(lua_touserdata(state, 1));
            if (std::exchange(box->pointer, nullptr)) box->value.~T();
        }
    return 0;
}

template <class T>
constexpr lua_CFunction collector() {
    if constexpr (Counted<T>)
        return nullptr;
    else
        return collectBox<std::remove_const_t<T>>;
}

template <class T>
constexpr IsA isA() {
    if constexpr (Counted<T>)
        return [](Object* object) { return dynamic_cast<T*>(object) != nullptr; };
    else
        return nullptr;
}

template <class T>
void ensureType(lua_State* state) {
    pushMetatable(state, typeName<T>());
    bool known = !lua_isnil(state, -1);
    lua_pop(state, 1);
    if (!known) declareType(state, typeName<T>(), nullptr, collector<T>());
}

// Callbacks take script functions.
template <class T>
struct IsCallback : std::false_type {};
template <class... Args>
struct IsCallback<Method<Args...>> : std::true_type {
    static Method<Args...> make(ScriptFunction function) {
        if (!function) return {};
        return [function = std::move(function)](Args... args) { function({ScriptValue(std::move(args))...}); };
    }
};

// --- Arguments

template <class T>
T* pointerAt(lua_State* state, int index) {
    if constexpr (Counted<T>)
        return static_cast<T*>(objectAt(state, index));
    else
        return static_cast<T*>(tolua_tousertype(state, index, nullptr));
}

template <class P>
bool fits(lua_State* state, int index, bool optional, tolua_Error* error) {
    using V = std::remove_cvref_t<P>;
    if constexpr (std::same_as<V, bool>)
        return tolua_isboolean(state, index, optional, error);
    else if constexpr (Number<V>)
        return tolua_isnumber(state, index, optional, error);
    else if constexpr (Text<V>)
        return tolua_isstring(state, index, optional, error);
    else if constexpr (std::same_as<V, void*>)
        return tolua_isuserdata(state, index, optional, error);
    else if constexpr (std::same_as<V, ScriptFunction>) {
        if (lua_isfunction(state, index) || (optional && lua_isnoneornil(state, index))) return true;
        *error = {index, 0, "LUA_FUNCTION"};
        return false;
    } else if constexpr (IsCallback<V>::value) {
        return lua_isnoneornil(state, index) || fits<ScriptFunction>(state, index, false, error);
    } else if constexpr (std::same_as<V, Ref<Object>>) {
        return optional || !lua_isnone(state, index);  // anything
    } else if constexpr (std::is_pointer_v<V>) {
        return tolua_isusertype(state, index, typeName<std::remove_pointer_t<V>>(), optional, error);
    } else {
        if (!lua_isnoneornil(state, index) && tolua_isusertype(state, index, typeName<const V>(), 0, error) &&
            pointerAt<V>(state, index))
            return true;
        *error = {index, 0, typeName<V>()};
        return false;
    }
}

// Senders, parents and lists: who takes one of these copes with null.
template <class T>
constexpr bool kMayBeNull = std::same_as<T, Object> || std::same_as<T, Node> || std::same_as<T, Array>;

// False for nil, or an object that has died, where the function needs one.
template <class P>
bool isGiven(lua_State* state, int index, bool optional, tolua_Error* error) {
    using V = std::remove_cvref_t<P>;
    using T = std::remove_cv_t<std::remove_pointer_t<V>>;
    if constexpr (std::is_pointer_v<V> && std::is_class_v<T> && !kMayBeNull<T>) {
        if (optional || pointerAt<T>(state, index)) return true;
        *error = {index, 0, typeName<T>()};
        return false;
    }
    return true;
}

template <class P>
decltype(auto) read(lua_State* state, int index) {
    using V = std::remove_cvref_t<P>;
    if constexpr (std::same_as<V, bool>)
        return tolua_toboolean(state, index, 0) != 0;
    else if constexpr (std::is_floating_point_v<V>)
        return static_cast<V>(lua_tonumber(state, index));
    else if constexpr (Number<V>) {
        static_assert(TakesAnyNumber<V>, "an enumeration that scripts fill needs an underlying type: enum X : int");
        return static_cast<V>(toInteger(lua_tonumber(state, index)));
    } else if constexpr (std::same_as<V, std::string> || std::same_as<V, std::string_view>) {
        std::size_t length = 0;
        const char* text = lua_tolstring(state, index, &length);
        return text ? V(text, length) : V();
    } else if constexpr (Text<V>)
        return const_cast<V>(lua_tostring(state, index));
    else if constexpr (std::same_as<V, void*>)
        return lua_touserdata(state, index);
    else if constexpr (std::same_as<V, ScriptFunction>)
        return ScriptEngine::toFunction(state, index);
    else if constexpr (IsCallback<V>::value)
        return V(IsCallback<V>::make(ScriptEngine::toFunction(state, index)));
    else if constexpr (std::same_as<V, Ref<Object>>)
        return ScriptEngine::toObject(state, index);
    else if constexpr (std::is_pointer_v<V>)
        return pointerAt<std::remove_pointer_t<V>>(state, index);
    else
        return static_cast<V&>(*pointerAt<V>(state, index));
}

// What has been read, as the parameter wants it. A class value belongs to the script: it is copied, not moved.
template <class P, class Held>
decltype(auto) pass(Held& held) {
    if constexpr (std::is_lvalue_reference_v<P>)
        return static_cast<P>(held);
    else if constexpr (std::is_class_v<P> && !Text<P> && !std::same_as<P, ScriptFunction>)
        return P(held);
    else
        return static_cast<P>(std::move(held));
}

// --- Results

template <class T>
int push(lua_State* state, T* pointer) {
    if constexpr (std::same_as<std::remove_cv_t<T>, char>)
        tolua_pushstring(state, pointer);
    else if constexpr (std::is_void_v<T>)
        tolua_pushuserdata(state, const_cast<void*>(pointer));
    else if constexpr (Counted<T>)
        pushObject(state, const_cast<std::remove_const_t<T>*>(pointer), typeName<T>());
    else if (!pointer)
        lua_pushnil(state);
    else {
        ensureType<T>(state);
        tolua_pushusertype(state, const_cast<std::remove_const_t<T>*>(pointer), typeName<T>());
    }
    return 1;
}

template <class T>
void pushBox(lua_State* state, T value) {
    ensureType<T>(state);
    auto* box = new (lua_newuserdata(state, sizeof(Box<T>))) Box<T>{nullptr, std::move(value)};
    box->pointer = &box->value;
    pushMetatable(state, typeName<T>());
    lua_setmetatable(state, -2);
    lua_pushvalue(state, TOLUA_NOPEER);
    lua_setfenv(state, -2);
}

template <class T>
struct IsRef : std::false_type {};
template <class T>
struct IsRef<Ref<T>> : std::true_type {
    using Pointer = T*;
};
template <class T>
struct IsRef<Weak<T>> : IsRef<Ref<T>> {};
template <class T>
struct IsTuple : std::false_type {};
template <class... T>
struct IsTuple<std::tuple<T...>> : std::true_type {};

// An object that belongs to the script.
template <class T>
struct Owned {
    T* object;
};
template <class T>
struct IsOwned : std::false_type {};
template <class T>
struct IsOwned<Owned<T>> : std::true_type {};

// R is the declared result: a reference to a class stays one.
template <class R>
int pushResult(lua_State* state, R&& value) {
    using V = std::remove_cvref_t<R>;
    if constexpr (std::same_as<V, bool>)
        lua_pushboolean(state, value);
    else if constexpr (Number<V>)
        lua_pushnumber(state, static_cast<lua_Number>(value));
    else if constexpr (std::same_as<V, std::string> || std::same_as<V, std::string_view>)
        lua_pushlstring(state, value.data(), value.size());
    else if constexpr (std::same_as<V, ScriptValue>)
        ScriptEngine::push(state, value);
    else if constexpr (std::is_pointer_v<V>)
        return push(state, value);
    else if constexpr (std::is_array_v<V>)
        lua_pushstring(state, value);
    else if constexpr (IsRef<V>::value)
        return push(state, value.get());
    else if constexpr (IsOwned<V>::value)
        pushOwnedObject(state, value.object, typeName<std::remove_pointer_t<decltype(value.object)>>());
    else if constexpr (IsTuple<V>::value)
        return std::apply(
            [&](auto&... each) {
                int results = 0;
                ((results += pushResult<decltype(each)>(state, each)), ...);
                return results;
            },
            value);
    else if constexpr (std::is_lvalue_reference_v<R>)
        return push(state, &value);
    else if constexpr (Counted<V>)
        pushOwnedObject(state, new V(std::move(value)), typeName<V>());
    else
        pushBox<V>(state, std::move(value));
    return 1;
}

}  // namespace lua::detail
