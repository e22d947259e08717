#include "demo/play/PlayedDevice.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

namespace fs = std::filesystem;

PlayedDevice::PlayedDevice() : folder((fs::temp_directory_path() / "sprigalla-XXXXXX").string()) {
    if (!mkdtemp(folder.data())) throw std::runtime_error("no temporary folder");
    folder += "/";
    setPlatform(this);
    seedRandom(1);  // what is played goes the same way every time
}

PlayedDevice::~PlayedDevice() {
    setPlatform(nullptr);
    std::error_code ignored;
    fs::remove_all(folder, ignored);
}

void PlayedDevice::writeLog(std::string_view line, LogLevel level, std::string_view) {
    std::lock_guard lock(mutex_);
    log.append(line).append("\n");
    if (level == LogLevel::Error) errors.emplace_back(line);
}

void PlayedDevice::eraseFiles() {
    fs::remove_all(folder);
    fs::create_directory(folder);
}
