#include "Classes/core/LogoutSteps.h"

#include "Classes/core/OrderedSteps.h"

static OrderedSteps<LogoutStep>& steps() {
    static OrderedSteps<LogoutStep> steps;
    return steps;
}

AtLogout::AtLogout(std::function<void()> free) { steps().add(std::move(free)); }
AtLogout::AtLogout(LogoutStep step, std::function<void()> free) { steps().add(step, std::move(free)); }
bool AtLogout::hasOwner(LogoutStep step) { return steps().has(step); }
void AtLogout::run() { steps().run(); }
