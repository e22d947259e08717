#include <filesystem>

#include "bench/Game.h"
#include "engine/anim/Armature.h"
#include "engine/anim/Skeleton.h"
#include "engine/base/Format.h"
#include "engine/draw/Renderer.h"
#include "engine/io/Files.h"

// A room full of people: twenty armatures of 80 bones, each with a picture of its own, moved and handed to the
// renderer.
static void twentyArmatures(benchmark::State& state) {
    openWindow();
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
    state.counters["ms a frame"] = meanMilliseconds(state, [&] {
        renderer.beginFrame();
        for (auto& figure : figures) {
            figure->update(1 / 60.f);
            figure->draw(renderer, DrawState());
        }
        renderer.endFrame();
    });
    state.counters["draw calls"] = renderer.getDrawCalls();
    figures.clear();
    ArmatureStore::get().removeAll();
    FrameCache::get().removeAll();
    std::filesystem::remove(file);
}
BENCHMARK(twentyArmatures)->Unit(benchmark::kMillisecond);
