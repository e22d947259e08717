#include "engine/base/Scheduler.h"

#include <gtest/gtest.h>

#include <string>

namespace {

struct Target : Object {
    explicit Target(std::string& log, std::string name = "x") : log(log), name(std::move(name)) {}
    void update(float) override { log += name; }
    void fire(float passed) {
        log += name;
        last = passed;
        if (then) then();
    }
    std::string& log;
    std::string name;
    float last = 0;
    std::function<void()> then;
};

class SchedulerTest : public testing::Test {
protected:
    ~SchedulerTest() override { drainReleasePool(); }
    Target* target(std::string name = "x") {
        targets.emplace_back(make<Target>(log, std::move(name)));
        return targets.back();
    }
    // The calls of each tick, split by "|".
    std::string ticks(int count, float seconds = 0.25f) {
        log.clear();
        for (int i = 0; i < count; ++i) {
            scheduler.tick(seconds);
            log += "|";
        }
        return log;
    }

    Scheduler scheduler;
    std::string log;
    std::vector<Ref<Target>> targets;
};

}  // namespace

TEST_F(SchedulerTest, UpdatesRunByPriorityAndStandWhilePaused) {
    auto *late = target("c"), *early = target("a"), *between = target("b");
    scheduler.scheduleUpdate(late, 5);
    scheduler.scheduleUpdate(early, -1);
    scheduler.scheduleUpdate(between);
    EXPECT_EQ(ticks(1), "abc|");
    scheduler.pause(between);
    scheduler.scheduleUpdate(early, 9);  // replaces the first
    EXPECT_EQ(ticks(1), "ca|");
    scheduler.resume(between);
    scheduler.unscheduleAll(early);
    EXPECT_EQ(ticks(1), "bc|");
}

TEST_F(SchedulerTest, TimersFireOnceAFrameAndDontCatchUp) {
    struct Case {
        float interval;
        int repeat;
        float delay;
        const char* calls;
    };
    constexpr int ever = Scheduler::kForever;
    // The first tick starts the clock.
    for (const Case& c : {Case{0, ever, 0, "|x|x|x|x|x|"},
                          {0.5f, ever, 0, "||x||x||"},
                          {0.01f, ever, 0, "|x|x|x|x|x|"},
                          {0.5f, 0, 0, "||x||||"},
                          {0, 0, 0.75f, "|||x|||"},
                          {0.25f, 1, 0.75f, "|||x|x||"}}) {
        auto* one = target();
        scheduler.schedule(method(one, &Target::fire), c.interval, c.repeat, c.delay);
        EXPECT_EQ(ticks(6), c.calls) << c.interval << " " << c.repeat << " " << c.delay;
        scheduler.unscheduleAll(one);
    }
}

TEST_F(SchedulerTest, SchedulingAgainChangesTheIntervalAndKeepsTheClock) {
    auto* one = target();
    auto timer = method(one, &Target::fire);
    scheduler.schedule(timer, 10);
    ticks(4);
    scheduler.schedule(timer, 1);
    EXPECT_EQ(ticks(2), "x||");
    EXPECT_EQ(one->last, 1);

    // In its own call: unscheduled and scheduled starts from zero.
    one->then = [&] {
        scheduler.unschedule(timer);
        scheduler.schedule(timer, 0.5f);
    };
    EXPECT_EQ(ticks(8), "||x||x||x||");
}

TEST_F(SchedulerTest, TargetsMayComeGoAndDieInTheCalls) {
    auto *first = target("1"), *second = target("2"), *third = target("3");
    for (auto* each : {first, second, third}) scheduler.schedule(method(each, &Target::fire), 0);
    ticks(1);
    Weak<Target> seen = second;
    first->then = [&] { scheduler.unscheduleAll(third); };
    second->then = [&, second] {
        targets.erase(targets.begin() + 1);  // the last share but that of the call
        drainReleasePool();
        EXPECT_TRUE(seen);
        scheduler.scheduleUpdate(second);
        scheduler.schedule(method(target("4"), &Target::fire), 0);
    };
    EXPECT_EQ(ticks(1), "12|");
    EXPECT_FALSE(seen);
    EXPECT_EQ(ticks(1), "14|");

    auto* outright = new Target(log, "5");
    scheduler.schedule(method(outright, &Target::fire), 0);
    outright->then = [=] { delete outright; };
    EXPECT_EQ(ticks(3), "14|145|14|");
}

TEST_F(SchedulerTest, FunctionsBelongToTheirOwner) {
    auto* owner = target();
    Method<float> timer = [this] { log += "f"; };
    scheduler.schedule(timer, 0, Scheduler::kForever, 0, false, owner);
    EXPECT_EQ(ticks(2), "|f|");
    scheduler.pause(owner);
    EXPECT_EQ(ticks(1), "|");
    scheduler.resume(owner);
    EXPECT_EQ(ticks(1), "f|");
    targets.clear();
    drainReleasePool();
    EXPECT_EQ(ticks(1), "|");
    EXPECT_FALSE(scheduler.isScheduled(timer));
}
