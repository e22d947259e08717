#include "engine/base/Scheduler.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace {

struct Update {
    Weak<Object> target;
    int priority;
    bool paused;
    bool removed = false;
};

struct Timer {
    Method<float> callback;
    float interval;
    int repeat;
    float delay;
    bool paused;
    float elapsed = 0;
    int fired = 0;
    bool removed = false;
    bool fresh = true;  // scheduled during this tick: starts with the next

    float due() const { return fired == 0 && delay >= 0 ? delay : interval; }
};

template <class Entries>
void dropRemoved(Entries& entries) {
    std::erase_if(entries, [](const auto& entry) { return entry->removed; });
}

}  // namespace

// Entries are shared, so that lists may grow and shrink while one of them is being called.
struct Scheduler::State {
    std::vector<std::shared_ptr<Update>> updates;
    std::vector<std::shared_ptr<Timer>> timers;
    std::vector<std::shared_ptr<Update>> updateWalk;
    std::vector<std::shared_ptr<Timer>> timerWalk;
    float timeScale = 1;
};

Scheduler::Scheduler() : state_(std::make_unique<State>()) {}
Scheduler::~Scheduler() = default;

void Scheduler::scheduleUpdate(Object* target, int priority, bool paused) {
    if (!target) return;
    unscheduleUpdate(target);
    auto& updates = state_->updates;
    auto place = std::upper_bound(updates.begin(), updates.end(), priority,
                                  [](int p, const auto& update) { return p < update->priority; });
    updates.insert(place, std::make_shared<Update>(Update{target, priority, paused}));
}

void Scheduler::unscheduleUpdate(Object* target) {
    std::erase_if(state_->updates, [&](const auto& update) {
        return update->target.get() == target && (update->removed = true);
    });
}

void Scheduler::schedule(const Method<float>& timer, float interval, int repeat, float delay, bool paused) {
    for (auto& known : state_->timers) {
        if (known->callback == timer) {
            known->interval = interval;
            return;
        }
    }
    state_->timers.push_back(std::make_shared<Timer>(Timer{timer, interval, repeat, delay, paused}));
}

void Scheduler::unschedule(const Method<float>& timer) {
    std::erase_if(state_->timers, [&](const auto& known) { return known->callback == timer && (known->removed = true); });
}

bool Scheduler::isScheduled(const Method<float>& timer) const {
    return std::any_of(state_->timers.begin(), state_->timers.end(),
                       [&](const auto& known) { return known->callback == timer; });
}

void Scheduler::unscheduleAll(const Object* target) {
    std::erase_if(state_->updates, [&](const auto& update) {
        return update->target.get() == target && (update->removed = true);
    });
    std::erase_if(state_->timers, [&](const auto& timer) {
        return timer->callback.getTarget() == target && (timer->removed = true);
    });
}

void Scheduler::pause(const Object* target) {
    for (auto& update : state_->updates)
        if (update->target.get() == target) update->paused = true;
    for (auto& timer : state_->timers)
        if (timer->callback.getTarget() == target) timer->paused = true;
}

void Scheduler::resume(const Object* target) {
    for (auto& update : state_->updates)
        if (update->target.get() == target) update->paused = false;
    for (auto& timer : state_->timers)
        if (timer->callback.getTarget() == target) timer->paused = false;
}

void Scheduler::setTimeScale(float scale) { state_->timeScale = scale; }
float Scheduler::getTimeScale() const { return state_->timeScale; }

void Scheduler::tick(float seconds) {
    auto& state = *state_;
    state.updateWalk = state.updates;
    for (auto& update : state.updateWalk) {
        Object* target = update->target;
        if (!target) {
            update->removed = true;
        } else if (!update->paused && !update->removed) {
            KeepAlive alive(target);
            target->update(seconds);
        }
    }
    state.updateWalk.clear();
    dropRemoved(state.updates);

    for (auto& timer : state.timers) timer->fresh = false;
    state.timerWalk = state.timers;
    for (auto& timer : state.timerWalk) {
        if (!timer->callback) timer->removed = true;
        if (timer->removed || timer->paused || timer->fresh) continue;
        timer->elapsed += seconds;
        if (timer->elapsed < timer->due()) continue;
        float passed = timer->elapsed;
        timer->elapsed = 0;
        ++timer->fired;
        // Unscheduled before its last call, so that the call can schedule it again.
        if (timer->repeat != kForever && timer->fired > timer->repeat) {
            timer->removed = true;
            dropRemoved(state.timers);
        }
        timer->callback(passed);
    }
    state.timerWalk.clear();
    dropRemoved(state.timers);
}
