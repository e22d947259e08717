/*
 * Keeps a single ScriptEngine behind a static pointer, made at the first get. Running a string
 * only writes it to the log and reports success, and calling a function gives back null.
 */
#include "engine/script/ScriptEngine.h"
#include "engine/base/Format.h"
struct ScriptEngine::Shared {};
ScriptEngine::ScriptEngine() = default; ScriptEngine::~ScriptEngine() = default;
static ScriptEngine* theOne = nullptr;
ScriptEngine& ScriptEngine::get() { if (!theOne) theOne = new ScriptEngine; return *theOne; }
bool ScriptEngine::runString(std::string_view s) { logLine("RUN %s", s); return true; }
Ref<Array> ScriptEngine::call(LUA_FUNCTION, const std::vector<Object*>&) { return nullptr; }
void ScriptEngine::releaseFunction(LUA_FUNCTION) {}
std::string lua::quote(std::string_view t) { return "\"" + std::string(t) + "\""; }
