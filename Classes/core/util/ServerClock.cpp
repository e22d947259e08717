#include "Classes/core/util/ServerClock.h"

#include "engine/base/Platform.h"

long ServerClock::now() const { return platform().seconds() + ahead_; }

void ServerClock::hear(long time, bool justNow) {
    if (time > now() || (justNow && !known_)) ahead_ = time - platform().seconds();
    known_ = known_ || justNow;
}
