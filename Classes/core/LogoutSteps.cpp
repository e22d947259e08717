#include "Classes/core/LogoutSteps.h"

#include <map>
#include <vector>

#include "engine/base/Format.h"

static std::map<LogoutStep, std::function<void()>>& steps() {
    static std::map<LogoutStep, std::function<void()>> steps;
    return steps;
}

static std::vector<std::function<void()>>& others() {
    static std::vector<std::function<void()>> others;
    return others;
}

AtLogout::AtLogout(std::function<void()> free) { others().push_back(std::move(free)); }

AtLogout::AtLogout(LogoutStep step, std::function<void()> free) {
    if (!steps().emplace(step, std::move(free)).second) registeredTwice(format("logout step %d", step));
}

bool AtLogout::hasOwner(LogoutStep step) { return steps().contains(step); }

void AtLogout::run() {
    for (const auto& [step, free] : steps()) free();
    for (const auto& free : others()) free();
}
