#include <ctime>

#include "bench/Game.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

// From the drawing surface to the first picture of the demo, with the driver's share and all threads. Only the first
// start of a process counts.
static void firstFrame(benchmark::State& state) {
    openWindow();
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        Game game(state);
        Renderer::get().setPainting(true);
        game.frames();
        director().getView()->readPicture();
        atMost(state, "ms", 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC, 300);
    }
}
BENCHMARK(firstFrame)->Iterations(1);
