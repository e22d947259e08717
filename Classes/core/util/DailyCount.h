#pragma once

#include "Classes/core/util/Clock.h"

// What is left of something that the player may do so often a day. From the server's midnight on that is all of it.
class DailyCount {
public:
    void set(int left) {
        left_ = left;
        day_ = serverDay();
    }
    int get(int aDay) const { return day_ == serverDay() ? left_ : aDay; }

private:
    int left_ = 0, day_ = 0;
};
