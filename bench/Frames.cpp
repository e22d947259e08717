#include "bench/Frames.h"

#include <dlfcn.h>

#include <chrono>
#include <cstdlib>
#include <new>

#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"

using Clock = std::chrono::steady_clock;

// The time that the graphics driver takes, and all memory that is asked for, are counted on their way.
static Clock::duration inDriver;
static long allocations = 0;

template <class... Args>
static void callDriver(const char* name, Args... args) {
    auto function = reinterpret_cast<void (*)(Args...)>(dlsym(RTLD_NEXT, name));
    auto start = Clock::now();
    function(args...);
    inDriver += Clock::now() - start;
}

extern "C" {
void glClear(unsigned mask) { callDriver("glClear", mask); }
void glBufferData(unsigned target, long size, const void* data, unsigned usage) {
    callDriver("glBufferData", target, size, data, usage);
}
void glDrawElements(unsigned mode, int count, unsigned type, const void* indices) {
    callDriver("glDrawElements", mode, count, type, indices);
}
}

[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// A sanitizer brings its own, whose memory the delete below may not free.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

void measureFrames(benchmark::State& state) {
    allocations = 0;
    for (auto _ : state) {
        inDriver = {};
        auto start = Clock::now();
        director().runFrame(1 / 60.f);
        state.SetIterationTime(std::chrono::duration<double>(Clock::now() - start - inDriver).count());
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(allocations), benchmark::Counter::kAvgIterations);
    state.counters["calls"] = Renderer::get().getDrawCalls();
}
