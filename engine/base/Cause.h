#pragma once

#include <utility>

// The player's touches are numbered, and what one sets off goes back to it: all that happens in it, and whatever comes
// later of the timers, actions and scenes that it has begun. What comes up by itself goes back to none of them, to 0.
class Cause {
public:
    explicit Cause(int touch) : outer_(std::exchange(current_, touch)) {}  // of all that happens while this lives
    ~Cause() { current_ = outer_; }
    Cause(const Cause&) = delete;
    Cause& operator=(const Cause&) = delete;

    static int current() { return current_; }
    static int latestTouch() { return latestTouch_; }
    static int nextTouch() { return ++latestTouch_; }

private:
    int outer_;
    inline static thread_local int current_ = 0;
    inline static int latestTouch_ = 0;
};
