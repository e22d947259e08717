#include "Classes/core/LoginSteps.h"

#include <map>

#include "engine/base/Format.h"

static std::map<LoginStep, std::function<void()>>& steps() {
    static std::map<LoginStep, std::function<void()>> steps;
    return steps;
}

AfterLogin::AfterLogin(LoginStep step, std::function<void()> fetch) {
    if (!steps().emplace(step, std::move(fetch)).second) registeredTwice(format("login step %d", step));
}

bool AfterLogin::hasOwner(LoginStep step) { return steps().contains(step); }

void AfterLogin::run() {
    for (const auto& [step, fetch] : steps()) fetch();
}
