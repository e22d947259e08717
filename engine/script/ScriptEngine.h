#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Values.h"
#include "engine/script/TypeName.h"

struct lua_State;
class ScriptResult;
class ScriptValue;

namespace lua {
// A text as a Lua literal, quotes included, so that it can stand in a statement whatever it holds.
std::string quote(std::string_view text);
}  // namespace lua

// A script function held by native code. Copies share it, and the last one lets it go. Call it like any function:
//   onBuy({itemId, "gold", button});
class ScriptFunction {
public:
    ScriptFunction(std::nullptr_t = nullptr) {}
    explicit ScriptFunction(int id);  // shares the function that is held under this id; none when there is no such
    ScriptFunction(const ScriptFunction& other) : ScriptFunction(other.id_) {}
    ScriptFunction(ScriptFunction&& other) noexcept : id_(std::exchange(other.id_, 0)) {}
    ScriptFunction& operator=(ScriptFunction other) noexcept {
        std::swap(id_, other.id_);
        return *this;
    }
    ~ScriptFunction();

    explicit operator bool() const { return id_ > 0; }
    int getId() const { return id_; }  // never used twice; 0 is none
    ScriptResult operator()() const;
    ScriptResult operator()(const std::vector<ScriptValue>& arguments) const;

private:
    int id_ = 0;
};

// A value on its way into a script. Text, numbers, booleans, arrays and dictionaries arrive as their script likes,
// every other object as itself.
class ScriptValue {
public:
    enum class Kind : uint8_t { Nil, Boolean, Number, Text, Object, List };

    ScriptValue(std::nullptr_t = nullptr) {}
    template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) ScriptValue(T value)
        : kind(std::is_same_v<T, bool> ? Kind::Boolean : Kind::Number), number(static_cast<double>(value)) {}
    ScriptValue(std::string value) : kind(Kind::Text), text(std::move(value)) {}
    ScriptValue(const char* value) : ScriptValue(std::string(value)) {}
    template <std::derived_from<::Object> T>
    ScriptValue(T* value) : ScriptValue(value, isPlain<T> ? nullptr : lua::typeName<T>()) {}
    template <class T>
    ScriptValue(const Ref<T>& value) : ScriptValue(value.get()) {}
    ScriptValue(std::vector<ScriptValue> values) : kind(Kind::List), list(std::move(values)) {}
    template <class T>
    ScriptValue(const std::vector<T>& values) : kind(Kind::List), list(values.begin(), values.end()) {}
    // As an object of the named type; without one, as its script likes.
    ScriptValue(::Object* value, const char* type) : kind(Kind::Object), object(value), type(type) {}

    // Values that scripts have a kind of their own for; an Object may be one.
    template <class T>
    static constexpr bool isPlain = (std::same_as<T, ::Object> || std::same_as<T, String> || std::same_as<T, Integer> ||
                                     std::same_as<T, Float> || std::same_as<T, Double> || std::same_as<T, ::Boolean> ||
                                     std::same_as<T, Array> || std::same_as<T, Dictionary>);

    Kind kind = Kind::Nil;
    double number = 0;
    std::string text;
    std::vector<ScriptValue> list;
    Ref<::Object> object;
    const char* type = nullptr;
};

// What a call of a script brought back. Text, numbers and booleans come as String, Double and Boolean, tables as Array
// or Dictionary, nil as null.
class ScriptResult {
public:
    explicit operator bool() const { return succeeded_; }  // the call ran to its end
    const std::string& error() const { return error_; }

    std::size_t count() const { return values_.size(); }
    template <class T = Object>
    T* get(std::size_t index = 0) const {
        return dynamic_cast<T*>(at(index));
    }
    // The first result; "" and 0 when it is of another kind. A number reads as text too, as scripts print it.
    std::string text() const;
    double number() const;
    bool truth() const;

private:
    friend class ScriptEngine;
    Object* at(std::size_t index) const;

    bool succeeded_ = false;
    std::string error_;
    mutable std::vector<Ref<Object>> values_;  // tables are read when somebody asks for them
};

// Runs the scripts. Errors are reported with their traceback and never reach native code; every call leaves the script
// stack as it was.
class ScriptEngine {
public:
    static ScriptEngine& get();  // made at first use
    static void destroy();       // ends the state; scripts start afresh

    lua_State* getState() const { return state_; }

    bool runString(std::string_view statements);
    // Through the file utilities, packages included; false when missing or failing.
    bool runFile(const std::string& name);
    ScriptFunction compileFile(const std::string& name);  // none when missing or wrong
    // Where `require` looks, also through the file utilities.
    void addModulePath(const std::string& path);

    ScriptResult call(const ScriptFunction& function, const std::vector<ScriptValue>& arguments = {});
    // A global function, "table.field", or "table:method".
    ScriptResult callGlobal(std::string_view name, const std::vector<ScriptValue>& arguments = {});
    Ref<Object> getGlobal(std::string_view name);
    // A global, or "table.field"; false when there is no such table.
    bool setGlobal(std::string_view name, const ScriptValue& value);

    std::string getLuaStack();  // the traceback of this moment
    // Told of every script error, with its traceback.
    void setErrorHandler(std::function<void(const std::string& message)> handler);

    // For bindings: values on the script stack.
    static void push(lua_State* state, const ScriptValue& value);
    static Ref<Object> toObject(lua_State* state, int index);
    static ScriptFunction toFunction(lua_State* state, int index);

private:
    friend class ScriptFunction;
    ScriptEngine();
    ~ScriptEngine();
    static ScriptFunction hold(lua_State* state, int index);
    // Calls what lies on the stack below its arguments.
    ScriptResult finish(int arguments);
    bool pushNamed(std::string_view name, int& arguments);
    bool pushFile(const std::string& name);
    void reportError();

    lua_State* state_;
    struct Shared;
    std::unique_ptr<Shared> shared_;
};
