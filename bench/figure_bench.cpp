#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/player/MyTools.h"
#include "bench/Game.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"

static const std::vector<int> kOutfit = {200656, 200022, 200335, 200336, 200584, 200627, 200399};

static void open() {
    openWindow();
    Files::get().setAssetFolder(DEMO_CONTENT);
}

// What a screen waits for when it shows one more figure.
static void createFigure(benchmark::State& state) {
    open();
    Ref<heroShowLayer> first = heroShowLayer::create(1, kOutfit);
    for (auto _ : state) {
        benchmark::DoNotOptimize(heroShowLayer::create(1, kOutfit));
        drainReleasePool();
    }
}
BENCHMARK(createFigure)->Unit(benchmark::kMillisecond);

static void changeOutfit(benchmark::State& state) {
    open();
    Ref<heroShowLayer> figure = heroShowLayer::create(1);
    for (auto _ : state) {
        figure->setClothState(kOutfit, true);
        drainReleasePool();
    }
}
BENCHMARK(changeOutfit)->Unit(benchmark::kMillisecond);

// One frame of a dressed figure that stands and breathes.
static void figureFrame(benchmark::State& state) {
    open();
    Ref<heroShowLayer> figure = heroShowLayer::create(1, kOutfit);
    Renderer& renderer = Renderer::get();
    state.counters["ms a frame"] = meanMilliseconds(state, [&] {
        renderer.beginFrame();
        figure->getSn()->update(1 / 60.f);
        figure->visit(renderer, DrawState());
        renderer.endFrame();
    });
    state.counters["draw calls"] = renderer.getDrawCalls();
}
BENCHMARK(figureFrame)->Unit(benchmark::kMicrosecond);
