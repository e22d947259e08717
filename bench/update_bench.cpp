#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Classes/app/update/CHotUpdate.h"
#include "Classes/app/update/UpdateFolder.h"
#include "demo/server/UpdateServer.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/base/Scheduler.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Director.h"

// An update of 5,000 files, half of which the device has: reading both lists, choosing, and looking up each digest. At
// most 50 ms.
static void updateList(benchmark::State& state) {
    std::string offered, local;
    for (int i = 0; i < state.range(0); ++i) {
        std::string name = format("package_%d.zpk", i);
        offered += format("1.0.%d %s 1.5 %032d\r\n", i / 100 + 1, name, i);
        if (i % 2) local += name + "\n";
    }
    for (auto _ : state) {
        UpdateList list;
        list.parseServerDownloadFile(offered);
        auto names = parseLocalDownloadFile(local);
        auto choice = pickDownloadFileLst({names.begin(), names.end()}, list, "1.0.0");
        for (const auto& name : names) benchmark::DoNotOptimize(list.getMD5ByFileName(name).size());
        benchmark::DoNotOptimize(choice.downloadList.data());
    }
}
BENCHMARK(updateList)->Arg(5000)->Unit(benchmark::kMillisecond);

namespace {

struct Device : Platform {
    std::string writableFolder() const override { return folder.string() + "/"; }
    void writeLog(std::string_view, LogLevel, std::string_view) override {}
    std::filesystem::path folder = std::filesystem::temp_directory_path() / format("update_bench_%d", random());
};

}  // namespace

// A whole update: 64 MB come while so many files are here already and are checked. What counts is the longest time that
// the main thread was held up: a frame has 16 ms.
static void updateWhileFramesRun(benchmark::State& state) {
    using Clock = std::chrono::steady_clock;
    Device device;
    setPlatform(&device);
    UpdateServer server;
    std::string local;
    std::filesystem::create_directories(UpdateFolder::path());
    for (int i = 0; i < state.range(0); ++i) {
        std::string name = format("file_%d", i);
        server.offer("1.0.0", name, name);
        std::ofstream(UpdateFolder::path(name)) << name;
        local += name + "\n";
    }
    server.offer("1.0.1", "large", std::string(64 << 20, 'x'));
    Settings::get().set("update.address", server.getAddress());

    double longest = 0;
    for (auto _ : state) {
        std::filesystem::remove(UpdateFolder::path("large"));
        UpdateFolder::write("local_version.txt", "1.0.0");
        UpdateFolder::write("local_download_files.txt", local);
        bool finished = false;
        auto* update = CHotUpdate::getInstancePtr();
        update->setCallback([&](int result) {
            finished = true;
            if (result != 2) state.SkipWithError("no update");
        });
        update->startUpdate("download_files.txt", nullptr);
        while (!finished) {
            auto begin = Clock::now();
            runMainThreadJobs();
            director().getScheduler().tick(1 / 60.f);
            longest = std::max(longest, std::chrono::duration<double, std::milli>(Clock::now() - begin).count());
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    state.counters["longest_ms"] = longest;
    CHotUpdate::destoryInstance();
    std::filesystem::remove_all(device.folder);
    setPlatform(nullptr);
}
BENCHMARK(updateWhileFramesRun)->Arg(0)->Arg(5000)->Unit(benchmark::kMillisecond)->UseRealTime();
