// Packs a folder into a resource package.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>

#include "tools/PackageWriter.h"

namespace {

constexpr const char* kUsage =
    "zpack PACKAGE FOLDER [PREFIX]\n"
    "    Packs all files of FOLDER under their names in it, with PREFIX before them. Hidden files and packages stay "
    "out.\n";

// Gives back the exit code 1, so that main can return it directly; wrong arguments give 2.
int fail(const std::string& reason) {
    std::cerr << "zpack: " << reason << "\n";
    return 1;
}

}  // namespace

int main(int argc, char** argv) {
    namespace fs = std::filesystem;
    if (argc < 3 || argc > 4) {
        std::cerr << kUsage;
        return 2;
    }
    fs::path target = argv[1], folder = argv[2];
    std::string prefix = argc > 3 ? argv[3] : "";
    if (!fs::is_directory(folder)) return fail(folder.string() + " is no folder");

    std::vector<fs::path> files;
    for (auto entry = fs::recursive_directory_iterator(folder); entry != fs::recursive_directory_iterator(); ++entry) {
        bool hidden = entry->path().filename().string().starts_with('.');
        // Without this, files in a hidden folder would be packed, since only their own names are
        // tested.
        if (hidden && entry->is_directory()) entry.disable_recursion_pending();
        if (!hidden && entry->is_regular_file() && entry->path().extension() != ".zpk") files.push_back(entry->path());
    }
    std::ranges::sort(files);  // the same folder gives the same package

    PackageWriter package;
    std::set<uint64_t> hashes;
    uint64_t total = 0;
    for (const auto& path : files) {
        // The prefix is joined as it stands and must bring its own slash: ui and a.png give
        // uia.png. Names have forward slashes on every platform.
        std::string name = prefix + path.lexically_relative(folder).generic_string();
        if (name.size() > zp::kLongestName || name.find('\n') != name.npos) return fail(name + ": can't be a name");
        if (!hashes.insert(zp::nameHash(name)).second) return fail(name + ": another file is found by the same name");
        std::ifstream file(path, std::ios::binary);
        std::ostringstream content;
        // Streaming an empty buffer would put content into a failed state, so empty files skip it.
        if (fs::file_size(path)) content << file.rdbuf();
        if (!file) return fail("can't read " + path.string());
        total += content.view().size();
        // Checked before adding, so each size fits the 32 bits it has in an entry.
        if (total > UINT32_MAX) return fail("more than 4 GB");
        package.add(name, content.view());
    }
    if (files.size() > zp::kMostFiles) return fail("too many files");

    // The target is opened only after all files were accepted; a failure before that leaves an
    // existing package untouched.
    std::string bytes = package.finish();
    std::ofstream out(target, std::ios::binary);
    out.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing writes out what is still buffered, so the check below also sees a failure there.
    out.close();
    if (!out) return fail("can't write " + target.string());
    std::cout << target.string() << ": " << files.size() << " files, " << bytes.size() / 1024 << " KB\n";
}
