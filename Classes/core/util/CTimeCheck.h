#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/core/util/Clock.h"

// How long ago something happened, to do it again only after a while.
class CTimeCheck : public CSingleton<CTimeCheck> {
public:
    void logTime() { time_ = time_get_current_time_sec(); }
    // Milliseconds. The counter begins anew every 1,000,000 seconds.
    int diffWithLog() const {
        int difference = time_get_current_time_sec() - time_;
        return difference < 0 ? difference + 1'000'000'000 : difference;
    }
    bool checkIsOutDelay(int delay) const { return diffWithLog() > delay; }

private:
    int time_ = 0;
};
