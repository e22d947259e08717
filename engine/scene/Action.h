#pragma once

#include <functional>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

class Node;

// Something a node does over time. Running an action changes nothing before the next step; the last step of an interval
// gets exactly 1. An action may stop all actions, remove its node or replace the scene.
//
//   node->runAction(act::sequence({act::delay(0.1f), act::show(), act::moveTo(0.2f, end), act::call(done)}));
class Action : public Object {
public:
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    Node* getTarget() const { return target_; }

    virtual void startWithTarget(Node* target) { target_ = target; }
    // The first step after a start gets 0 seconds, or what the action before it in a sequence has left over. Answers
    // how many of the seconds it did not need.
    virtual float step(float seconds) = 0;
    virtual bool isDone() const = 0;
    virtual void stop() { target_ = nullptr; }

protected:
    Action() = default;

private:
    int tag_ = -1;
    Weak<Node> target_;
};

// Runs from 0 to 1 in a given time. Derive from it, or from ScaleTo and the like, and override update(t).
class IntervalAction : public Action {
public:
    explicit IntervalAction(float duration = 0) : duration_(duration) {}
    virtual bool initWithDuration(float duration);

    float getDuration() const { return duration_; }
    float getElapsed() const { return elapsed_; }

    void startWithTarget(Node* target) override;
    float step(float seconds) override;
    bool isDone() const override { return elapsed_ >= duration_; }
    void update(float t) override = 0;

private:
    float duration_;
    float elapsed_ = 0;
};

class ScaleTo : public IntervalAction {
public:
    ScaleTo(float duration, float x, float y) : IntervalAction(duration), endX_(x), endY_(y) {}
    void startWithTarget(Node* target) override;
    void update(float t) override;

private:
    float startX_ = 1, startY_ = 1, endX_, endY_;
};

// Shakes the target about its place, more and more towards the end, and puts it back.
class CCShake : public IntervalAction {
public:
    static CCShake* create(float duration, float strength) { return createWithStrength(duration, strength, strength); }
    static CCShake* createWithStrength(float duration, float strengthX, float strengthY);
    using IntervalAction::initWithDuration;
    bool initWithDuration(float duration, float strengthX, float strengthY);

    void startWithTarget(Node* target) override;
    void update(float t) override;
    void stop() override;

protected:
    void shake(float factor);
    Point start_;
    float strengthX_ = 0, strengthY_ = 0;
};

// The same, fading out.
class CCFallOffShake : public CCShake {
public:
    static CCFallOffShake* create(float duration, float strength) {
        return createWithStrength(duration, strength, strength);
    }
    static CCFallOffShake* createWithStrength(float duration, float strengthX, float strengthY);
    void update(float t) override;
};

// All ready-made actions. Times in seconds; `To` is where it ends, `By` how far it goes.
namespace act {

using List = std::vector<Action*>;

IntervalAction* moveTo(float duration, Point end);
IntervalAction* moveBy(float duration, Point way);
IntervalAction* jumpTo(float duration, Point end, float height, int jumps);
IntervalAction* jumpBy(float duration, Point way, float height, int jumps);
IntervalAction* bezierTo(float duration, Point control1, Point control2, Point end);
IntervalAction* scaleTo(float duration, float scale);
IntervalAction* scaleTo(float duration, float x, float y);
IntervalAction* rotateTo(float duration, float degrees);
IntervalAction* rotateBy(float duration, float degrees);
IntervalAction* fadeIn(float duration);
IntervalAction* fadeOut(float duration);
IntervalAction* fadeTo(float duration, int opacity);
IntervalAction* progressTo(float duration, float percentage);  // on a ProgressTimer
IntervalAction* progressFromTo(float duration, float from, float to);
IntervalAction* delay(float duration);

Action* place(Point position);
Action* show();
Action* hide();
Action* removeSelf(bool cleanup = true);
// The node that runs the action is handed over. Payloads travel in the callback: call([=](Node* node) { … }).
Action* call(const Method<Node*>& callback);
Action* after(float seconds, const Method<Node*>& callback);

Action* sequence(const List& actions);  // one after the other; any number
Action* spawn(const List& actions);     // together
Action* repeat(Action* action, int times);
Action* repeatForever(Action* action);

IntervalAction* easeOut(IntervalAction* action, float rate);
IntervalAction* easeSineIn(IntervalAction* action);
IntervalAction* easeSineOut(IntervalAction* action);
IntervalAction* easeSineInOut(IntervalAction* action);
IntervalAction* easeBackIn(IntervalAction* action);
IntervalAction* easeBackOut(IntervalAction* action);

}  // namespace act

// Steps the actions of all nodes. The frame loop's part; nodes have their own runAction.
class ActionManager {
public:
    static ActionManager& get();
    void add(Action* action, Node* target);
    void remove(Action* action);
    void removeByTag(int tag, const Node* target);
    void removeAll(const Node* target);
    Action* getByTag(int tag, const Node* target) const;
    int count(const Node* target) const;
    void setPaused(const Node* target, bool paused);
    void step(float seconds);
    void clear();  // ends all of them

private:
    ActionManager();
    ~ActionManager();
    struct State;
    State* state_;
};
