#pragma once

#include <benchmark/benchmark.h>

// Runs frames and counts the time of each without that of the graphics driver; for benchmarks with UseManualTime().
// Also counts draw calls and allocations.
void measureFrames(benchmark::State& state);
