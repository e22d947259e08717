#include <benchmark/benchmark.h>

#include "Classes/app/UpdateList.h"
#include "engine/base/Format.h"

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
