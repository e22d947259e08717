#include <cstdlib>

#include "bench/Game.h"
#include "engine/anim/Armature.h"
#include "engine/base/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"
#include "engine/scene/Scene.h"

namespace {

Texture* tile(int number) {
    Image image{64, 32, std::vector<uint8_t>(64 * 32 * 4, static_cast<uint8_t>(100 + number))};
    return Texture::create(image);
}

// A figure of 80 moving limbs, each with its picture.
void addDancer(const std::string& folder) {
    FrameCache::get().add("limb.png", Frame::create(tile(20)));
    std::string bones, tracks;
    for (int i = 0; i < 80; ++i) {
        std::string parent = i % 8 ? format(R"("parent": "%d", )", i - 1) : "";
        bones += format(R"(%s{"name": "%d", %s"y": 10, "displays": ["limb.png"]})", i ? "," : "", i, parent);
        tracks += format(R"(%s"%d": [{"frame": 0}, {"frame": 30, "rotation": %d, "ease": "inOut"}, {"frame": 60}])",
                         i ? "," : "", i, i % 20);
    }
    Files::get().write(folder + "dancer.ExportJson",
                       R"({"armatures": [{"name": "dancer", "bones": [)" + bones +
                           R"(], "movements": [{"name": "dance", "frames": 60, "loop": true, "bones": {)" + tracks +
                           "}}]}]}");
    ArmatureStore::get().add(folder + "dancer.ExportJson");
}

// A room of 400 floor tiles, with furniture and people in it.
Scene* room(int furniture, int people) {
    auto* scene = Scene::create();
    auto* ground = Node::create();
    scene->addChild(ground);
    Ref<Texture> pictures[13];
    for (int i = 0; i < 13; ++i) pictures[i] = tile(i);
    auto put = [](Node* parent, Node* child, int place) {
        child->setPosition(static_cast<float>(place * 37 % 600 + 20), static_cast<float>(place * 53 % 1000 + 60));
        parent->addChild(child);
    };
    for (int i = 0; i < 400; ++i) put(ground, Sprite::create(pictures[0]), i);
    for (int i = 0; i < furniture; ++i) put(scene, Sprite::create(pictures[1 + i % 12]), i);
    for (int i = 0; i < people; ++i) {
        auto* person = Armature::create("dancer");
        if (!person) std::abort();
        person->play("dance");
        put(scene, person, i * 7);
    }
    return scene;
}

void frameOfARoom(benchmark::State& state) {
    openWindow();
    PlayedDevice device;
    addDancer(device.folder);
    director().replaceScene(room(60, static_cast<int>(state.range(0))));
    for (int i = 0; i < 30; ++i) director().runFrame(1 / 60.f);

    const FrameCost cost = measureFrames(state);
    atMost(state, "ms a frame", cost.milliseconds, 2);
    atMost(state, "draw calls", cost.drawCalls, 60);
    if (state.range(0) == 0) atMost(state, "allocations", cost.allocations, 0);
    destroyDirector();
}
BENCHMARK(frameOfARoom)->Arg(0)->Arg(20)->ArgName("people")->Iterations(1000);

}  // namespace
