#include "Classes/core/util/LocalFiles.h"

#include <filesystem>
#include <map>
#include <vector>

#include "engine/base/Platform.h"
#include "engine/io/Files.h"

namespace fs = std::filesystem;

template <class Use>
static void forEachFile(const fs::path& folder, Use use) {
    std::error_code ignored;
    std::vector<fs::path> files;  // the folder changes while its files go
    for (const auto& entry : fs::directory_iterator(folder, ignored))
        if (entry.is_regular_file(ignored)) files.push_back(entry.path());
    for (const auto& file : files) use(file);
}

void removeVoiceFile() {
    forEachFile(Files::get().writablePath(), [](const fs::path& file) {
        std::error_code ignored;
        if (file.filename().string().find(".amr") != std::string::npos) fs::remove(file, ignored);
    });
}

static long modifiedAt(const fs::path& file) {
    std::error_code missing;
    auto time = fs::last_write_time(file, missing);
    if (missing) return 0;
    auto system = std::chrono::file_clock::to_sys(time);
    return std::chrono::duration_cast<std::chrono::seconds>(system.time_since_epoch()).count();
}

void removeExpiredHeadIconFile(long maxAgeSeconds) {
    fs::path folder = Files::get().writablePath() + "z-head/";
    std::error_code ignored;
    fs::create_directories(folder, ignored);

    // Icons are named USER_VERSION.png.
    std::map<std::string, std::vector<fs::path>> byUser;
    forEachFile(folder, [&](const fs::path& file) {
        std::string name = file.filename().string();
        if (name.find(".png") != std::string::npos) byUser[name.substr(0, name.find('_'))].push_back(file);
    });
    long oldest = platform().seconds() - maxAgeSeconds;
    for (const auto& [user, icons] : byUser) {
        long newest = 0;
        for (const auto& icon : icons) newest = std::max(newest, modifiedAt(icon));
        for (const auto& icon : icons)
            if (modifiedAt(icon) != newest || newest < oldest) fs::remove(icon, ignored);
    }
}
