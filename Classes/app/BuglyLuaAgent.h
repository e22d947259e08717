#pragma once

class ScriptEngine;

// The crash reporter's ear for script errors. No reporter is connected in this build: the errors, with their
// tracebacks, go to the log.
class BuglyLuaAgent {
public:
    static void registerLuaExceptionHandler(ScriptEngine& engine);
};
