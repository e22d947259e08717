#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Format.h"

// Counts down touch priorities, for popups that lie on each other.
class TouchPriforityManager : public CSingleton<TouchPriforityManager> {
public:
    int getTouchPrifority() const { return priority_; }
    int getTouchPriforityAfterAdd() { return priority_ -= 20; }
    void setTouchPrifority(int priority) {
        priority_ = priority;
        logLine("TouchPriforityManager::setTouchPrifority = %d", priority);
    }
    void resetTouchPrifority() { priority_ = kFirst; }

private:
    static constexpr int kFirst = -128;
    int priority_ = kFirst;
};
