#include "Classes/core/util/ServerClock.h"

#include <cstdlib>

#include "Classes/core/player/StoredSettings.h"
#include "engine/base/Platform.h"

constexpr const char* kAhead = "PowerValueTimeSub";

ServerClock::ServerClock() : ahead_(std::atol(StoredSettings::getCCStringForKey(kAhead).c_str())) {}

long ServerClock::now() const { return platform().seconds() + ahead_; }

void ServerClock::hear(long time, bool justNow) {
    if (time > now() || (justNow && !known_)) ahead_ = time - platform().seconds();
    known_ = known_ || justNow;
    StoredSettings::setCCStringForKey(kAhead, std::to_string(ahead_));
}
