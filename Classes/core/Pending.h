#pragma once

#include "engine/base/Format.h"
#include "engine/script/ScriptEngine.h"

// The body of what isn't built yet: says so in the log, and to the scripts, which may tell the player. Stands only in
// files called pending.cpp.
#define PENDING() notBuilt(__PRETTY_FUNCTION__)

inline void notBuilt(const char* function) {
    logLine("%s: not built yet", function);
    ScriptEngine::get().runString(format("if onNotBuilt then onNotBuilt(%s) end", lua::quote(function)));
}
