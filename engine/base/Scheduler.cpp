#include "engine/base/Scheduler.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Cause.h"

namespace {

struct Update {
    Weak<Object> owner;
    int priority;
    bool paused;
    int cause = Cause::current();
    bool removed = false;
};

struct Timer {
    Weak<Object> owner;
    bool owned;
    Method<float> callback;
    float interval;
    int repeat;
    float delay;
    bool paused;
    int cause = Cause::current();
    bool removed = false;
    bool started = false;  // its clock runs from the first tick that finds it
    float elapsed = 0;
    int fired = 0;

    bool isDead() const { return !callback || (owned && !owner); }
    float due() const { return fired == 0 && delay > 0 ? delay : interval; }
};

template <class Entry>
using List = std::vector<std::unique_ptr<Entry>>;

}  // namespace

// During a tick entries are only marked as removed, so that a callback may unschedule itself or anybody.
struct Scheduler::State {
    List<Update> updates;
    List<Timer> timers;
    bool ticking = false;
    bool sorted = true;
    float timeScale = 1;

    void drop() {
        if (ticking) return;
        std::erase_if(updates, [](const auto& update) { return update->removed; });
        std::erase_if(timers, [](const auto& timer) { return timer->removed; });
    }
    Timer* find(const Method<float>& callback) const {
        for (const auto& timer : timers)
            if (!timer->removed && timer->callback == callback) return timer.get();
        return nullptr;
    }
    template <class Change>
    void forAllOf(const Object* owner, Change change) {
        if (!owner || !owner->isBorrowed()) return;
        for (auto& update : updates)
            if (update->owner.get() == owner) change(*update);
        for (auto& timer : timers)
            if (timer->owner.get() == owner) change(*timer);
    }
};

Scheduler::Scheduler() : state_(std::make_unique<State>()) {}
Scheduler::~Scheduler() = default;

void Scheduler::scheduleUpdate(Object* target, int priority, bool paused) {
    if (!target) return;
    unscheduleUpdate(target);
    state_->updates.push_back(std::make_unique<Update>(Update{target, priority, paused}));
    state_->sorted = false;
}

void Scheduler::unscheduleUpdate(Object* target) {
    for (auto& update : state_->updates)
        if (update->owner.get() == target) update->removed = true;
    state_->drop();
}

void Scheduler::schedule(const Method<float>& timer, float interval, int repeat, float delay, bool paused,
                         Object* owner) {
    if (!timer) return;
    if (auto* known = state_->find(timer)) {
        known->interval = interval;
        return;
    }
    if (!owner) owner = timer.getTarget();
    state_->timers.push_back(
        std::make_unique<Timer>(Timer{owner, owner != nullptr, timer, interval, repeat, delay, paused}));
}

void Scheduler::unschedule(const Method<float>& timer) {
    if (auto* known = state_->find(timer)) known->removed = true;
    state_->drop();
}

bool Scheduler::isScheduled(const Method<float>& timer) const { return state_->find(timer); }

void Scheduler::unscheduleAll(const Object* owner) {
    bool found = false;
    state_->forAllOf(owner, [&](auto& entry) { entry.removed = found = true; });
    if (found) state_->drop();
}

void Scheduler::clear() {
    for (auto& update : state_->updates) update->removed = true;
    for (auto& timer : state_->timers) timer->removed = true;
    state_->drop();
}

void Scheduler::pause(const Object* owner) {
    state_->forAllOf(owner, [](auto& entry) { entry.paused = true; });
}
void Scheduler::resume(const Object* owner) {
    state_->forAllOf(owner, [](auto& entry) { entry.paused = false; });
}

void Scheduler::setTimeScale(float scale) { state_->timeScale = scale; }
float Scheduler::getTimeScale() const { return state_->timeScale; }

void Scheduler::tick(float seconds) {
    if (state_->ticking) return;
    auto& updates = state_->updates;
    auto& timers = state_->timers;
    if (!std::exchange(state_->sorted, true))
        std::stable_sort(updates.begin(), updates.end(),
                         [](const auto& a, const auto& b) { return a->priority < b->priority; });

    state_->ticking = true;
    // Who joins during the updates waits for the next tick.
    for (std::size_t i = 0, count = updates.size(); i < count; ++i) {
        Update& update = *updates[i];
        Object* target = update.owner;
        if (!target) update.removed = true;
        if (update.removed || update.paused) continue;
        KeepAlive alive(target);
        const Cause cause(update.cause);
        target->update(seconds);
    }

    for (std::size_t i = 0; i < timers.size(); ++i) {
        Timer& timer = *timers[i];
        if (timer.isDead()) timer.removed = true;
        if (timer.removed || timer.paused || !std::exchange(timer.started, true)) continue;
        timer.elapsed += seconds;
        if (timer.elapsed < timer.due()) continue;
        float passed = std::exchange(timer.elapsed, 0.f);
        ++timer.fired;
        // Removed before its last call, so that the call can schedule it again.
        if (timer.repeat != kForever && timer.fired > timer.repeat) timer.removed = true;
        const Cause cause(timer.cause);
        timer.callback(passed);
    }
    state_->ticking = false;
    state_->drop();
}
