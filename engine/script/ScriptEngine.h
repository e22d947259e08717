#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Values.h"

struct lua_State;

namespace lua {

// A text as a Lua literal, quotes included, so that it can stand in a statement whatever it holds.
std::string quote(std::string_view text);

// Restores the stack's height at the end of a scope.
class StackGuard {
public:
    explicit StackGuard(lua_State* state);
    ~StackGuard();

private:
    lua_State* state_;
    int top_;
};

// An engine object as a script value of the named type.
struct Typed {
    Object* object;
    const char* type;
};

}  // namespace lua

// A script function held by native code: 0 is none. Whoever got the id releases it.
using LUA_FUNCTION = int;

// Runs the scripts. Errors are reported, with their traceback, and never reach native code; every call leaves the script
// stack as it was.
class ScriptEngine {
public:
    static ScriptEngine& get();  // made at first use
    static void destroy();       // ends the state; scripts start afresh

    lua_State* getState() const { return state_; }

    bool runString(std::string_view statements);
    bool runFile(const std::string& name);  // through the file utilities; false when missing or failing
    void addModulePath(const std::string& path);

    // Calls a held function and answers its results as objects.
    Ref<Array> call(LUA_FUNCTION function, const std::vector<Object*>& arguments = {});
    // Calls a global function, "table.field" or "table:method".
    Ref<Array> callGlobal(const std::string& name, const std::vector<Object*>& arguments = {});
    // Strings, numbers, booleans, arrays and dictionaries become their script likes; other objects user values of `type`.
    void push(Object* value, const char* type = nullptr);
    Ref<Object> toObject(int index) const;

    LUA_FUNCTION holdFunction(int index);  // from the stack
    bool pushFunction(LUA_FUNCTION function);
    void releaseFunction(LUA_FUNCTION function);

    // One protected call of what lies on the stack, reported by the scripts' own "__G__TRACKBACK__" when there is one.
    bool protectedCall(int arguments, int results);
    std::string getLuaStack();  // the traceback of this moment

    // Told of every script error; null ends it.
    void setErrorHandler(std::function<void(const std::string& message)> handler);

private:
    ScriptEngine();
    ~ScriptEngine();
    lua_State* state_;
    struct Shared;
    std::unique_ptr<Shared> shared_;
};
