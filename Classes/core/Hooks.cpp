#include "Classes/core/Hooks.h"

#include <set>

#include "engine/base/Format.h"

Hooks& hooks() {
    static Hooks hooks;
    return hooks;
}

void claimHook(const void* hook, const std::source_location& owner) {
    static std::set<const void*> taken;
    if (!taken.insert(hook).second) registeredTwice(format("the hook of %s:%d", owner.file_name(), owner.line()));
}
