#include "Classes/core/LoginSteps.h"

#include "Classes/core/LogoutSteps.h"
#include "Classes/core/OrderedSteps.h"
#include "Classes/core/util/Clock.h"

static OrderedSteps<LoginStep>& steps() {
    static OrderedSteps<LoginStep> steps;
    return steps;
}

static int askedOn = 0;  // the server's day; 0 before the first time
static bool running = false;
static enum { kNone, kOpen, kFinal } refusals = kNone;

static const AtLogout forgetDay([] {
    askedOn = 0;
    refusals = kNone;
});

AfterLogin::AfterLogin(std::function<void()> ask) { steps().add(std::move(ask)); }
AfterLogin::AfterLogin(LoginStep step, std::function<void()> ask) { steps().add(step, std::move(ask)); }
bool AfterLogin::hasOwner(LoginStep step) { return steps().has(step); }
bool AfterLogin::isRunning() { return running; }

void AfterLogin::run() {
    askedOn = serverDay();
    refusals = kNone;
    running = true;
    steps().run();
    running = false;
}

void AfterLogin::keepUpWithDay() {
    if (askedOn && askedOn != serverDay()) run();
}

void AfterLogin::wasRefused() {
    if (refusals == kNone) refusals = kOpen;
}

bool AfterLogin::isAnswered() { return refusals != kOpen; }

void AfterLogin::askRefusedAgain() {
    if (isAnswered()) return;
    run();
    refusals = kFinal;
}
