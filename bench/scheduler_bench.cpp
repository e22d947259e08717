#include <benchmark/benchmark.h>

#include "engine/base/Scheduler.h"

// Two hundred timers that wait: what every frame of a busy scene pays.
static void idleTimers(benchmark::State& state) {
    struct Target : Object {
        void tick(float) {}
    };
    Scheduler scheduler;
    std::vector<Ref<Target>> targets(200);
    for (auto& target : targets) {
        target = make<Target>();
        scheduler.schedule(method(target.get(), &Target::tick), 1e9f);
    }
    for (auto _ : state) scheduler.tick(1 / 60.f);
    drainReleasePool();
}
BENCHMARK(idleTimers);
