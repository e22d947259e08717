#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/anim/Armature.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Format.h"
#include "engine/io/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

// A room full of people: twenty armatures of 80 bones, each with a picture of its own, moved and handed to the
// renderer.
static void twentyArmatures(benchmark::State& state) {
    static auto view = View::open({640, 1136, true, {}});
    director().setView(view.get());
    std::string bones, keys;
    for (int i = 0; i < 80; ++i) {
        bones += format(R"(%s{"name": "%d"%s, "x": 1, "y": 1, "displays": ["dot.png"]})", i ? "," : "", i,
                        i ? format(R"(, "parent": "%d")", i / 4) : "");
        keys += format(R"(%s"%d": [{"frame": 0}, {"frame": 60, "rotation": 30, "ease": "inOut"}])", i ? "," : "", i);
    }
    const std::string file = Files::get().writablePath() + "bench.ExportJson";
    Files::get().write(file, format(R"({"armatures": [{"name": "many", "bones": [%s], "movements": [{"name": "move", )"
                                    R"("frames": 60, "loop": true, "bones": {%s}}]}]})",
                                    bones, keys));
    std::vector<uint8_t> white(4 * 16 * 16, 255);
    auto* frame = make<Frame>();
    frame->texture = Texture::create(white.data(), white.size(), Texture::Format::RGBA8888, 16, 16);
    frame->rect = Rect(0, 0, 16, 16);
    FrameCache::get().add("dot.png", frame);
    ArmatureStore::get().add(file);

    std::vector<Ref<Armature>> figures(20);
    for (auto& figure : figures) {
        figure = Armature::create("many");
        figure->play("move");
    }
    Renderer& renderer = Renderer::get();
    renderer.beginFrame();
    for (auto _ : state) {
        for (auto& figure : figures) {
            figure->update(1 / 60.f);
            figure->draw(renderer, DrawState());
        }
        state.PauseTiming();  // the rest is the driver's
        renderer.endFrame();
        renderer.beginFrame();
        state.ResumeTiming();
    }
    state.counters["draw calls"] = renderer.getDrawCalls();
    figures.clear();
    ArmatureStore::get().removeAll();
    FrameCache::get().removeAll();
    std::filesystem::remove(file);
}
BENCHMARK(twentyArmatures)->Unit(benchmark::kMillisecond);
