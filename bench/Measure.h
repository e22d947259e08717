#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>

// A figure with its goal, as bench/run prints it. Other counters are printed without a goal; so is the time of a
// benchmark that has no counters.
//
//   atMost(state, "ms a search", meanMilliseconds(state, [&] { shop->search("裙"); }), kOneFrame);
void atMost(benchmark::State& state, const std::string& figure, double value, double goal);
void atLeast(benchmark::State& state, const std::string& figure, double value, double goal);

constexpr double kOneFrame = 16;  // ms

// All times are this thread's CPU time outside the graphics driver, so that neither other programs nor drawing without
// a graphics card count.
double cpuMilliseconds();
double millisecondsOf(const std::function<void()>& step);
double meanMilliseconds(benchmark::State& state, const std::function<void()>& step);
// The two take turns, so that they meet the same memory and the same load.
double timesAsLong(benchmark::State& state, const std::function<void()>& step, const std::function<void()>& yardstick);

struct FrameCost {
    double milliseconds;  // of one frame
    double allocations;   // in all of them
    int drawCalls;
};
FrameCost measureFrames(int count);
FrameCost measureFrames(benchmark::State& state);  // one for each iteration
