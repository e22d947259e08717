#pragma once

#include "Classes/core/scripts/ScriptCalls.h"
#include "engine/base/Format.h"

// The body of what isn't built yet: says so in the log, and to the scripts, which may tell the player. Stands only in
// files called pending.cpp.
#define PENDING() notBuilt(__PRETTY_FUNCTION__)

inline void notBuilt(const char* function) {
    logLine("%s: not built yet", function);
    callScripts("if onNotBuilt then onNotBuilt(...) end", function);
}
