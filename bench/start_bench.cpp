#include <benchmark/benchmark.h>

#include "Classes/app/GameApplication.h"
#include "engine/io/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

// From the drawing surface to the first picture of the demo: at most 300 ms. Only the first start of a process counts.
static void firstFrame(benchmark::State& state) {
    auto view = View::open({640, 1136, true, {}});
    director().setView(view.get());
    GameApplication game;
    for (auto _ : state) {
        Files::get().setAssetFolder(DEMO_CONTENT);
        game.applicationDidFinishLaunching();
        while (!director().getRunningScene()) director().runFrame(1 / 60.f);
        view->readPicture();
    }
    destroyDirector();
}
BENCHMARK(firstFrame)->Iterations(1)->Unit(benchmark::kMillisecond);
