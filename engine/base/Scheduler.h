#pragma once

#include <memory>

#include "engine/base/Method.h"

// Calls targets every frame or in intervals. Targets are not owned; one that dies is forgotten. A target may
// unschedule, release or delete itself in its call.
class Scheduler {
public:
    static constexpr int kForever = -1;

    Scheduler();
    ~Scheduler();

    // Calls target->update(seconds) each frame, lower priorities first.
    void scheduleUpdate(Object* target, int priority = 0, bool paused = false);
    void unscheduleUpdate(Object* target);

    // Fires at most once a frame and never catches up: first after `delay` (0: after one interval), then every
    // `interval` seconds, 1 + `repeat` times. Interval 0 is every frame, from the next one on. Scheduling a timer that
    // runs only changes its interval. It belongs to the owner, by default the method's target, and ends with it.
    void schedule(const Method<float>& timer, float interval, int repeat = kForever, float delay = 0,
                  bool paused = false, Object* owner = nullptr);
    void unschedule(const Method<float>& timer);
    bool isScheduled(const Method<float>& timer) const;

    // All that an object has here: its per-frame update and its timers.
    void unscheduleAll(const Object* owner);
    void clear();  // everybody's
    void pause(const Object* owner);
    void resume(const Object* owner);

    // Time runs this much faster, for timers, actions and animations alike.
    void setTimeScale(float scale);
    float getTimeScale() const;

    void tick(float seconds);  // does nothing from within a tick

private:
    struct State;
    std::unique_ptr<State> state_;
};
