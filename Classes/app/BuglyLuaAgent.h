#pragma once

class ScriptEngine;

// Hands script errors with their tracebacks to the app's crash reporter. Where there is none they only go to the log.
class BuglyLuaAgent {
public:
    static void registerLuaExceptionHandler(ScriptEngine& engine);
};
