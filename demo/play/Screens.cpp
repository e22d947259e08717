#include "demo/play/Screens.h"

#include <algorithm>

#include "demo/play/Tour.h"
#include "engine/base/Format.h"

namespace {

std::map<std::string, ScreenEntry>& entries() {
    static std::map<std::string, ScreenEntry> entries;
    return entries;
}

}  // namespace

Steps::Steps(const char* lines) {
    std::string steps = lines;
    std::ranges::replace(steps, ';', '\n');
    run_ = [steps](Playtester& tester) { playSteps(tester, steps, "the screen's entry"); };
}

Screens::Screens(std::initializer_list<ScreenEntry> added) {
    for (const ScreenEntry& entry : added)
        if (!entries().emplace(entry.name, entry).second) registeredTwice("the screen " + entry.name);
}

const std::map<std::string, ScreenEntry>& Screens::all() { return entries(); }

const ScreenEntry* Screens::find(const std::string& name) {
    auto found = entries().find(name);
    return found == entries().end() ? nullptr : &found->second;
}
