#include "engine/scene/Action.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/base/Cause.h"
#include "engine/base/Platform.h"
#include "engine/scene/Node.h"
#include "engine/ui/ProgressTimer.h"

bool IntervalAction::initWithDuration(float duration) {
    duration_ = duration;
    elapsed_ = 0;
    return true;
}

void IntervalAction::startWithTarget(Node* target) {
    Action::startWithTarget(target);
    elapsed_ = 0;
}

float IntervalAction::step(float seconds) {
    if (duration_ <= 0) {
        update(1);
        return seconds;
    }
    elapsed_ += seconds;
    update(std::clamp(elapsed_ / duration_, 0.f, 1.f));
    return std::max(0.f, elapsed_ - duration_);
}

void ScaleTo::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    startX_ = target->getScaleX();
    startY_ = target->getScaleY();
}

// The end is met exactly; eased ways also lead beyond it.
static float between(float start, float end, float t) { return t == 1 ? end : start + (end - start) * t; }
static Point between(Point start, Point end, float t) {
    return {between(start.x, end.x, t), between(start.y, end.y, t)};
}

void ScaleTo::update(float t) {
    if (Node* node = getTarget()) node->setScale(between(startX_, endX_, t), between(startY_, endY_, t));
}

CCShake* CCShake::createWithStrength(float duration, float strengthX, float strengthY) {
    auto* action = make<CCShake>();
    return action->initWithDuration(duration, strengthX, strengthY) ? action : nullptr;
}

bool CCShake::initWithDuration(float duration, float strengthX, float strengthY) {
    strengthX_ = strengthX;
    strengthY_ = strengthY;
    return initWithDuration(duration);
}

void CCShake::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    start_ = target->getPosition();
}

void CCShake::shake(float factor) {
    float r1 = platform().randomUnit(), r2 = platform().randomUnit();
    Point away((2 * strengthX_ * r1 - strengthX_) * factor, (2 * strengthY_ * r2 - strengthY_) * factor);
    if (Node* node = getTarget()) node->setPosition(start_ + away);
}

void CCShake::update(float t) { shake(t); }

void CCShake::stop() {
    if (Node* node = getTarget()) node->setPosition(start_);
    IntervalAction::stop();
}

CCFallOffShake* CCFallOffShake::createWithStrength(float duration, float strengthX, float strengthY) {
    auto* action = make<CCFallOffShake>();
    return action->initWithDuration(duration, strengthX, strengthY) ? action : nullptr;
}

void CCFallOffShake::update(float) {
    shake(getDuration() > 0 ? std::max(0.f, (getDuration() - getElapsed()) / getDuration()) : 0.f);
}

namespace {

// From a value that the target has at the start to another one.
template <class Value>
class Change : public IntervalAction {
public:
    using Read = std::function<Value(Node*)>;
    using End = std::function<Value(Value start)>;
    using Write = std::function<void(Node*, Value start, Value end, float t)>;
    Change(float duration, Read read, End end, Write write)
        : IntervalAction(duration), read_(std::move(read)), findEnd_(std::move(end)), write_(std::move(write)) {}

    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        start_ = read_(target);
        end_ = findEnd_(start_);
    }
    void update(float t) override {
        if (Node* node = getTarget()) write_(node, start_, end_, t);
    }

private:
    Read read_;
    End findEnd_;
    Write write_;
    Value start_{}, end_{};
};

IntervalAction* change(float duration, Change<Point>::End end, Change<Point>::Write write) {
    return make<Change<Point>>(
        duration, [](Node* node) { return node->getPosition(); }, std::move(end), std::move(write));
}

IntervalAction* turn(float duration, Change<float>::End end) {
    return make<Change<float>>(
        duration, [](Node* node) { return node->getRotation(); }, std::move(end),
        [](Node* node, float a, float b, float t) { node->setRotation(between(a, b, t)); });
}

IntervalAction* jump(float duration, float height, int jumps, Change<Point>::End end) {
    return change(duration, std::move(end), [=](Node* node, Point a, Point b, float t) {
        float f = t >= 1 ? 0 : std::fmod(t * static_cast<float>(jumps), 1.f);
        node->setPosition(between(a, b, t) + Point(0, 4 * height * f * (1 - f)));
    });
}

class Instant : public Action {
public:
    explicit Instant(std::function<void(Node*)> run) : run_(std::move(run)) {}
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        done_ = false;
    }
    float step(float seconds) override {
        if (!std::exchange(done_, true))
            if (Node* node = getTarget()) run_(node);
        return seconds;
    }
    bool isDone() const override { return done_; }

private:
    std::function<void(Node*)> run_;
    bool done_ = false;
};

class Sequence : public Action {
public:
    explicit Sequence(const act::List& actions) {
        for (auto* action : actions)
            if (action) actions_.emplace_back(action);
    }
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        current_ = 0;
        started_ = false;
    }
    float step(float seconds) override {
        while (current_ < actions_.size() && getTarget()) {
            Ref<Action> action = actions_[current_];
            if (!std::exchange(started_, true)) action->startWithTarget(getTarget());
            seconds = action->step(seconds);
            if (!started_ || !action->isDone()) return 0;  // not started any more: stopped by its own callback
            action->stop();
            ++current_;
            started_ = false;
        }
        return seconds;
    }
    bool isDone() const override { return current_ >= actions_.size(); }
    void stop() override {
        if (started_ && current_ < actions_.size()) actions_[current_]->stop();
        started_ = false;
        Action::stop();
    }

private:
    std::vector<Ref<Action>> actions_;
    std::size_t current_ = 0;
    bool started_ = false;
};

class Spawn : public Action {
public:
    explicit Spawn(const act::List& actions) {
        for (auto* action : actions)
            if (action) parts_.push_back({action, false});
    }
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        for (auto& part : parts_) {
            part.done = false;
            part.action->startWithTarget(target);
        }
    }
    float step(float seconds) override {
        float left = seconds;
        for (auto& part : parts_) {
            if (part.done || !getTarget()) continue;
            left = std::min(left, part.action->step(seconds));
            if (!getTarget() || !part.action->isDone()) continue;
            part.done = true;
            part.action->stop();
        }
        return left;
    }
    bool isDone() const override {
        return std::all_of(parts_.begin(), parts_.end(), [](const Part& part) { return part.done; });
    }
    void stop() override {
        for (auto& part : parts_)
            if (!part.done) part.action->stop();
        Action::stop();
    }

private:
    struct Part {
        Ref<Action> action;
        bool done;
    };
    std::vector<Part> parts_;
};

class Repeat : public Action {
public:
    static constexpr int kForever = -1;
    Repeat(Action* action, int times) : action_(action), times_(times) {}
    void startWithTarget(Node* target) override {
        Action::startWithTarget(target);
        rounds_ = 0;
        if (action_) action_->startWithTarget(target);
    }
    float step(float seconds) override {
        while (!isDone()) {
            float left = action_->step(seconds);
            if (!getTarget() || !action_->isDone()) return 0;
            action_->stop();
            ++rounds_;
            if (isDone()) return left;
            action_->startWithTarget(getTarget());
            if (left >= seconds) return 0;  // a round without any length runs once a step
            seconds = left;
        }
        return seconds;
    }
    bool isDone() const override { return !action_ || (times_ != kForever && rounds_ >= times_); }
    void stop() override {
        if (action_ && !isDone()) action_->stop();
        Action::stop();
    }

private:
    Ref<Action> action_;
    int times_, rounds_ = 0;
};

class Ease : public IntervalAction {
public:
    using Curve = std::function<float(float)>;
    Ease(IntervalAction* inner, Curve curve)
        : IntervalAction(inner->getDuration()), inner_(inner), curve_(std::move(curve)) {}
    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        inner_->startWithTarget(target);
    }
    void update(float t) override { inner_->update(t <= 0 || t >= 1 ? t : curve_(t)); }
    void stop() override {
        inner_->stop();
        IntervalAction::stop();
    }

private:
    Ref<IntervalAction> inner_;
    Curve curve_;
};

IntervalAction* ease(IntervalAction* action, Ease::Curve curve) {
    return action ? make<Ease>(action, std::move(curve)) : nullptr;
}

constexpr float kBack = 1.70158f;
constexpr float kPi = 3.14159265f;

}  // namespace

namespace act {

IntervalAction* moveTo(float duration, Point end) {
    return change(
        duration, [=](Point) { return end; },
        [](Node* node, Point a, Point b, float t) { node->setPosition(between(a, b, t)); });
}
IntervalAction* moveBy(float duration, Point way) {
    return change(
        duration, [=](Point start) { return start + way; },
        [](Node* node, Point a, Point b, float t) { node->setPosition(between(a, b, t)); });
}
IntervalAction* jumpTo(float duration, Point end, float height, int jumps) {
    return jump(duration, height, jumps, [=](Point) { return end; });
}
IntervalAction* jumpBy(float duration, Point way, float height, int jumps) {
    return jump(duration, height, jumps, [=](Point start) { return start + way; });
}
IntervalAction* bezierTo(float duration, Point control1, Point control2, Point end) {
    return change(
        duration, [=](Point) { return end; },
        [=](Node* node, Point a, Point b, float t) {
            float u = 1 - t;
            node->setPosition(t == 1 ? b
                                     : a * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) +
                                           b * (t * t * t));
        });
}
IntervalAction* scaleTo(float duration, float scale) { return scaleTo(duration, scale, scale); }
IntervalAction* scaleTo(float duration, float x, float y) { return make<ScaleTo>(duration, x, y); }
IntervalAction* rotateTo(float duration, float degrees) {
    // The shorter way round.
    return turn(duration, [=](float start) { return start + std::remainder(degrees - start, 360.f); });
}
IntervalAction* rotateBy(float duration, float degrees) {
    return turn(duration, [=](float start) { return start + degrees; });
}
IntervalAction* fadeTo(float duration, int opacity) {
    return make<Change<int>>(
        duration, [](Node* node) { return node->getOpacity(); }, [=](int) { return opacity; },
        [](Node* node, int a, int b, float t) {
            node->setOpacity(static_cast<int>(between(static_cast<float>(a), static_cast<float>(b), t)));
        });
}
IntervalAction* fadeIn(float duration) {
    return make<Change<int>>(
        duration, [](Node*) { return 0; }, [](int) { return 255; },
        [](Node* node, int, int, float t) { node->setOpacity(static_cast<int>(255 * t)); });
}
IntervalAction* fadeOut(float duration) {
    return make<Change<int>>(
        duration, [](Node*) { return 255; }, [](int) { return 0; },
        [](Node* node, int, int, float t) { node->setOpacity(static_cast<int>(255 * (1 - t))); });
}

static void setProgress(Node* node, float a, float b, float t) {
    if (auto* bar = dynamic_cast<ProgressTimer*>(node)) bar->setPercentage(between(a, b, t));
}
IntervalAction* progressTo(float duration, float percentage) {
    return make<Change<float>>(
        duration,
        [](Node* node) {
            auto* bar = dynamic_cast<ProgressTimer*>(node);
            return bar ? bar->getPercentage() : 0.f;
        },
        [=](float) { return percentage; }, setProgress);
}
IntervalAction* progressFromTo(float duration, float from, float to) {
    return make<Change<float>>(
        duration, [=](Node*) { return from; }, [=](float) { return to; }, setProgress);
}

IntervalAction* delay(float duration) {
    return make<Change<int>>(
        duration, [](Node*) { return 0; }, [](int) { return 0; }, [](Node*, int, int, float) {});
}

Action* place(Point position) {
    return make<Instant>([=](Node* node) { node->setPosition(position); });
}
Action* show() {
    return make<Instant>([](Node* node) { node->setVisible(true); });
}
Action* hide() {
    return make<Instant>([](Node* node) { node->setVisible(false); });
}
Action* removeSelf(bool cleanup) {
    return make<Instant>([=](Node* node) { node->removeFromParent(cleanup); });
}
Action* call(const Method<Node*>& callback) { return make<Instant>(callback); }
Action* after(float seconds, const Method<Node*>& callback) { return sequence({delay(seconds), call(callback)}); }

Action* sequence(const List& actions) { return make<Sequence>(actions); }
Action* spawn(const List& actions) { return make<Spawn>(actions); }
Action* repeat(Action* action, int times) { return make<Repeat>(action, times); }
Action* repeatForever(Action* action) { return make<Repeat>(action, Repeat::kForever); }

IntervalAction* easeOut(IntervalAction* action, float rate) {
    return ease(action, [=](float t) { return std::pow(t, 1 / rate); });
}
IntervalAction* easeSineIn(IntervalAction* action) {
    return ease(action, [](float t) { return 1 - std::cos(kPi * t / 2); });
}
IntervalAction* easeSineOut(IntervalAction* action) {
    return ease(action, [](float t) { return std::sin(kPi * t / 2); });
}
IntervalAction* easeSineInOut(IntervalAction* action) {
    return ease(action, [](float t) { return (1 - std::cos(kPi * t)) / 2; });
}
IntervalAction* easeBackIn(IntervalAction* action) {
    return ease(action, [](float t) { return t * t * ((kBack + 1) * t - kBack); });
}
IntervalAction* easeBackOut(IntervalAction* action) {
    return ease(action, [](float t) { return 1 + (t - 1) * (t - 1) * ((kBack + 1) * (t - 1) + kBack); });
}

}  // namespace act

// While the actions are stepped, entries are only marked as removed: an action may stop itself or any other.
struct ActionManager::State {
    struct Entry {
        Ref<Action> action;
        Weak<Node> target;
        bool paused;
        int cause = Cause::current();
        bool started = false;
        bool removed = false;
    };
    std::vector<std::unique_ptr<Entry>> entries;
    bool stepping = false;

    template <class Wanted>
    Entry* find(const Node* target, Wanted wanted) const {
        if (target->isBorrowed())
            for (const auto& entry : entries)
                if (!entry->removed && entry->target.get() == target && wanted(*entry)) return entry.get();
        return nullptr;
    }
    void end(Entry* entry) {
        if (!entry) return;
        entry->removed = true;
        Ref<Action> action = entry->action;
        sweep();
        action->stop();
    }
    void sweep() {
        if (!stepping) std::erase_if(entries, [](const auto& entry) { return entry->removed || !entry->target; });
    }
};

ActionManager::ActionManager() : state_(new State) {}
ActionManager::~ActionManager() { delete state_; }

ActionManager& ActionManager::get() {
    static auto* manager = new ActionManager;  // nodes may outlive all statics
    return *manager;
}

static bool any(const auto&) { return true; }
static auto tagged(int tag) {
    return [=](const auto& entry) { return entry.action->getTag() == tag; };
}

void ActionManager::add(Action* action, Node* target) {
    if (!action || !target) return;
    Ref<Action> keep = action;
    remove(action);  // an action runs once at a time
    state_->entries.push_back(std::make_unique<State::Entry>(State::Entry{action, target, !target->isRunning()}));
    action->startWithTarget(target);
}

void ActionManager::remove(Action* action) {
    if (!action || !action->getTarget()) return;
    state_->end(state_->find(action->getTarget(), [=](const auto& entry) { return entry.action.get() == action; }));
}

void ActionManager::removeByTag(int tag, const Node* target) { state_->end(state_->find(target, tagged(tag))); }

void ActionManager::removeAll(const Node* target) {
    while (auto* entry = state_->find(target, any<State::Entry>)) state_->end(entry);
}

Action* ActionManager::getByTag(int tag, const Node* target) const {
    auto* entry = state_->find(target, tagged(tag));
    return entry ? entry->action.get() : nullptr;
}

int ActionManager::count(const Node* target) const {
    int found = 0;
    state_->find(target, [&](const auto&) { return ++found < 0; });
    return found;
}

void ActionManager::setPaused(const Node* target, bool paused) {
    state_->find(target, [=](auto& entry) {
        entry.paused = paused;
        return false;
    });
}

void ActionManager::clear() {
    bool stepping = std::exchange(state_->stepping, true);
    for (std::size_t i = 0; i < state_->entries.size(); ++i)
        if (!state_->entries[i]->removed) state_->end(state_->entries[i].get());
    state_->stepping = stepping;
    state_->sweep();
}

void ActionManager::step(float seconds) {
    auto& entries = state_->entries;
    if (std::exchange(state_->stepping, true)) return;  // called by an action's callback
    for (std::size_t i = 0, count = entries.size(); i < count; ++i) {
        auto& entry = *entries[i];
        if (entry.removed || entry.paused || !entry.target) continue;
        KeepAlive alive(entry.target.get());
        const Cause cause(entry.cause);
        // The first step starts the clock: an action run in the middle of a frame loses nothing of its way.
        entry.action->step(std::exchange(entry.started, true) ? seconds : 0);
        if (!entry.removed && entry.action->isDone()) {
            entry.removed = true;
            entry.action->stop();
        }
    }
    state_->stepping = false;
    state_->sweep();
}
