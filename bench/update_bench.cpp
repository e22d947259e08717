#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "Classes/app/update/CHotUpdate.h"
#include "Classes/app/update/UpdateFolder.h"
#include "bench/Measure.h"
#include "demo/play/PlayedDevice.h"
#include "demo/server/UpdateServer.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/base/Scheduler.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "engine/scene/Director.h"

// An update of 5,000 files, half of which the device has: reading both lists, choosing, and looking up each digest.
static void updateList(benchmark::State& state) {
    std::string offered, local;
    for (int i = 0; i < state.range(0); ++i) {
        std::string name = format("package_%d.zpk", i);
        offered += format("1.0.%d %s 1.5 %032d\r\n", i / 100 + 1, name, i);
        if (i % 2) local += name + "\n";
    }
    auto choose = [&] {
        UpdateList list;
        list.parseServerDownloadFile(offered);
        LocalFiles here;
        for (const auto& name : parseLocalDownloadFile(local)) here[name] = list.getMD5ByFileName(name);
        auto choice = pickDownloadFileLst(here, list, "1.0.0");
        benchmark::DoNotOptimize(choice.downloadList.data());
    };
    atMost(state, "ms", meanMilliseconds(state, choose), 50);
}
BENCHMARK(updateList)->Arg(5000)->Unit(benchmark::kMillisecond);

// A whole update: 64 MB come while so many files are here already and are checked. What counts is the longest time that
// the main thread was busy.
static void updateWhileFramesRun(benchmark::State& state) {
    PlayedDevice device;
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
            longest = std::max(longest, millisecondsOf([] {
                                   runMainThreadJobs();
                                   director().getScheduler().tick(1 / 60.f);
                               }));
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
    atMost(state, "ms, the longest frame", longest, 12);
    CHotUpdate::destoryInstance();
}
BENCHMARK(updateWhileFramesRun)->Arg(0)->Arg(5000)->Iterations(2);
