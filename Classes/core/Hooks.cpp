#include "Classes/core/Hooks.h"

#include <map>

Hooks& hooks() {
    static Hooks hooks;
    return hooks;
}

template <class Step>
static std::map<Step, std::function<void()>>& steps() {
    static std::map<Step, std::function<void()>> steps;
    return steps;
}

AtLogout::AtLogout(LogoutStep step, std::function<void()> free) { steps<LogoutStep>()[step] = std::move(free); }
void AtLogout::run() {
    for (const auto& [step, free] : steps<LogoutStep>()) free();
}

AfterLogin::AfterLogin(LoginStep step, std::function<void()> fetch) { steps<LoginStep>()[step] = std::move(fetch); }
void AfterLogin::run() {
    for (const auto& [step, fetch] : steps<LoginStep>()) fetch();
}
