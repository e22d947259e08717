#include <tinyxml2.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <optional>

#include "Classes/core/GameEventListener.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "bench/Measure.h"
#include "engine/base/Format.h"
#include "engine/io/Files.h"

// An item table of 20,000 rows, as large as a game grows in years.
static const std::string& table() {
    static const std::string text = [] {
        std::string text = "<items><furnitures>";
        for (int i = 0; i < 6000; ++i)
            text += format(
                "<f ID=\"%d\" Name=\"檀木椅子%d\" Dec=\"A chair for any room, no. %d\" Type=\"1\" Subtype=\"3\" "
                "Fstar=\"2\" VIP=\"0\" Hot=\"0\" Style=\"1,2\" facenum=\"2\" Ontable=\"0\" sizeX=\"2\" sizeY=\"1\" "
                "Tablehigh=\"0\" Interactiontype=\"1\" FlipX=\"0,1\" IntX=\"-16,16\" IntY=\"20,28\" Spec=\"0\"/>\n",
                100'000 + i, i, i);
        text += "</furnitures><clothes>";
        for (int i = 0; i < 11'000; ++i)
            text += format(
                "<c ID=\"%d\" Name=\"玫瑰连衣裙%d\" Dec=\"A dress for walks in the garden, no. %d\" Ctype=\"7\" "
                "Star=\"4\" "
                "VIP=\"0\" hot=\"0\" Show=\"1\" Access=\"0/3/2,1,4\" Unlock=\"\" Style=\"1,3\" "
                "SpineFront=\"40701,207,1107,\" Front=\"40701,207,1107\" Back=\"b40701,b207,b1107\" Sex=\"1\" "
                "Suit=\"12\" Label=\"1,2,1,2,1\" Labelscore=\"40,50,60,70,80\" KeyLabal=\"2\" Timelimit=\"0\"/>\n",
                200'000 + i, i, i);
        text += "</clothes><s ID=\"3\">";
        for (int i = 0; i < 3000; ++i)
            text += format(
                "<i ID=\"%d\" Name=\"丝绸%d\" Dec=\"For fine dresses\" Type=\"1\" CType=\"0\" Qaulity=\"3\" Hide=\"1\" "
                "Access=\"0/1/1\" Style=\"0\"/>\n",
                300'000 + i, i);
        return text + "</s></items>";
    }();
    return text;
}

static void loadItemTable(benchmark::State& state) {
    auto folder = std::filesystem::temp_directory_path() / "sprigalla-bench";
    Files::get().write(folder / "table/itemXmlData.xml", table());
    Files::get().setSearchPaths({folder});
    double parsing = 0, loading = 0;  // they take turns: whichever runs first pays for the fresh memory
    for (auto _ : state) {
        parsing += millisecondsOf([] { tinyxml2::XMLDocument().Parse(table().data(), table().size()); });
        std::optional<ItemXMLManager> items;  // its end is no part of loading
        loading += millisecondsOf([&] { benchmark::DoNotOptimize(items.emplace().getBaseItem(200'000)); });
    }
    atMost(state, "times the parsing of its XML", loading / parsing, 1.3);
    Files::get().reset();
    std::filesystem::remove_all(folder);
}
BENCHMARK(loadItemTable)->Iterations(20);

// From the call to the one listener, past two hundred of other names.
static void eventToOneListener(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    struct Listener : Object {
        void hear() { heard = Clock::now(); }
        Clock::time_point heard;
    };
    auto& bus = *GameEventListener::getInstance();
    std::vector<Ref<Listener>> listeners(201);
    for (std::size_t i = 0; i < listeners.size(); ++i) {
        listeners[i] = make<Listener>();
        bus.addEventListener(method(listeners[i].get(), &Listener::hear), "EVENT_" + std::to_string(i));
    }
    std::vector<Clock::duration> times;
    for (auto _ : state) {
        auto start = Clock::now();
        bus.dispatcherEvent("EVENT_200");
        times.push_back(listeners.back()->heard - start);
    }
    std::ranges::sort(times);  // reading the CPU time would take longer than the event
    atMost(state, "µs, the median", std::chrono::duration<double, std::micro>(times[times.size() / 2]).count(), 1);
    GameEventListener::destoryInstance();
}
BENCHMARK(eventToOneListener)->Iterations(100'000);
