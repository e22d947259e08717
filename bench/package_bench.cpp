#include <unistd.h>
#include <zlib.h>

#include <cstdio>
#include <random>

#include "bench/Measure.h"
#include "engine/io/Files.h"
#include "tools/PackageWriter.h"

// A table of 2 MB, as the game has them: text that packs to about a fifth.
static const std::string& table() {
    static const std::string text = [] {
        std::mt19937 random(1);
        std::string rows;
        while (rows.size() < 2 << 20)
            rows += "<item id=\"" + std::to_string(100'000 + random() % 900'000) + "\" price=\"" +
                    std::to_string(random() % 1000) + "\" name=\"a dress with ribbons\" kind=\"3\"/>\n";
        return rows;
    }();
    return text;
}

// Through the file utilities, in chunks of so many bytes, beside the unpacking alone.
static void packageRead(benchmark::State& state) {
    PackageWriter writer(static_cast<uint32_t>(state.range(0)));
    writer.add("table/items.xml", table());
    std::string path = "/tmp/package_bench." + std::to_string(getpid());
    Files::get().write(path, writer.finish());
    Files::get().addExplorer(path, false);
    std::string packed = PackageWriter::deflated(table()), to(table().size(), '\0');
    auto unpack = [&] {
        uLongf size = to.size();
        uncompress(reinterpret_cast<Bytef*>(to.data()), &size, reinterpret_cast<const Bytef*>(packed.data()),
                   packed.size());
    };
    auto read = [] { benchmark::DoNotOptimize(Files::get().read("table/items.xml")); };
    atLeast(state, "% of the speed of zlib", 100 / timesAsLong(state, read, unpack), 180);
    Files::get().removeExplorer(path);
    std::remove(path.c_str());
}
BENCHMARK(packageRead)->Arg(1 << 16)->Arg(1 << 18)->Arg(4 << 20)->Iterations(100);
