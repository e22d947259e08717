#include "bench/Measure.h"

#include <GLES2/gl2.h>
#include <dlfcn.h>

#include <cstdlib>
#include <ctime>
#include <new>

#include "engine/base/Format.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"

namespace {

thread_local double inDriver = 0;
thread_local long allocations = 0;

double threadMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

template <class... Args>
void callDriver(const char* name, Args... args) {
    const double start = threadMilliseconds();
    const long before = allocations;
    reinterpret_cast<void (*)(Args...)>(dlsym(RTLD_NEXT, name))(args...);
    allocations = before;
    inDriver += threadMilliseconds() - start;
}

template <class Loop>
FrameCost measureLoop(const Loop& loop) {
    const long before = allocations;
    const double start = cpuMilliseconds();
    int count = 0;
    loop([&count] {
        director().runFrame(1 / 60.f);
        ++count;
    });
    return {(cpuMilliseconds() - start) / count, static_cast<double>(allocations - before),
            Renderer::get().getDrawCalls()};
}

}  // namespace

// The calls in which the driver draws, compiles or takes pictures pass through here, and so does all memory.
extern "C" {
void glClear(GLbitfield mask) { callDriver(__func__, mask); }
void glCompileShader(GLuint shader) { callDriver(__func__, shader); }
void glLinkProgram(GLuint program) { callDriver(__func__, program); }
void glBindFramebuffer(GLenum target, GLuint framebuffer) { callDriver(__func__, target, framebuffer); }
void glBufferData(GLenum target, GLsizeiptr size, const void* data, GLenum usage) {
    callDriver(__func__, target, size, data, usage);
}
void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
    callDriver(__func__, mode, count, type, indices);
}
void glTexImage2D(GLenum target, GLint level, GLint inner, GLsizei width, GLsizei height, GLint border, GLenum format,
                  GLenum type, const void* pixels) {
    callDriver(__func__, target, level, inner, width, height, border, format, type, pixels);
}
void glTexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                     GLenum type, const void* pixels) {
    callDriver(__func__, target, level, x, y, width, height, format, type, pixels);
}
void glRenderbufferStorage(GLenum target, GLenum format, GLsizei width, GLsizei height) {
    callDriver(__func__, target, format, width, height);
}
void glDeleteTextures(GLsizei count, const GLuint* textures) { callDriver(__func__, count, textures); }
void glReadPixels(GLint x, GLint y, GLsizei width, GLsizei height, GLenum format, GLenum type, void* pixels) {
    callDriver(__func__, x, y, width, height, format, type, pixels);
}
}

[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
    ++allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void* operator new(std::size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, const std::nothrow_t&) noexcept { std::free(memory); }

void atMost(benchmark::State& state, const std::string& figure, double value, double goal) {
    state.counters[format("%s <= %g", figure, goal)] = value;
}

void atLeast(benchmark::State& state, const std::string& figure, double value, double goal) {
    state.counters[format("%s >= %g", figure, goal)] = value;
}

double cpuMilliseconds() { return threadMilliseconds() - inDriver; }

double millisecondsOf(const std::function<void()>& step) {
    const double start = cpuMilliseconds();
    step();
    return cpuMilliseconds() - start;
}

double meanMilliseconds(benchmark::State& state, const std::function<void()>& step) {
    double sum = 0;
    for (auto _ : state) sum += millisecondsOf(step);
    return sum / static_cast<double>(state.iterations());
}

double timesAsLong(benchmark::State& state, const std::function<void()>& step, const std::function<void()>& yardstick) {
    double ofStep = 0, ofYardstick = 0;
    for (auto _ : state) {
        ofYardstick += millisecondsOf(yardstick);
        ofStep += millisecondsOf(step);
    }
    return ofStep / ofYardstick;
}

FrameCost measureFrames(int count) {
    return measureLoop([count](const auto& frame) {
        for (int i = 0; i < count; ++i) frame();
    });
}

FrameCost measureFrames(benchmark::State& state) {
    return measureLoop([&state](const auto& frame) {
        for (auto _ : state) frame();
    });
}
