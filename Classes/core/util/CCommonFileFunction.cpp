#include "Classes/core/util/CCommonFileFunction.h"

#include <filesystem>

#include "engine/base/Format.h"
#include "engine/io/Files.h"
#include "engine/io/Zip.h"

std::string CCommonFileFunction::pickFileName(const std::string& path) {
    std::size_t separator = path.rfind('/');
    if (separator == std::string::npos) separator = path.rfind('\\');
    return separator == std::string::npos ? "" : path.substr(separator + 1);
}

bool CCommonFileFunction::createDirectory(const std::string& path) {
    std::error_code failed;
    std::filesystem::create_directories(path, failed);
    return std::filesystem::is_directory(path, failed);
}

bool CCommonFileFunction::uncompressZip(const std::string& zipFile, const std::string& destination,
                                        std::vector<std::string>& createdDirs) {
    ZipReader zip(zipFile);
    if (!zip.isOpen()) return false;
    for (const auto& entry : zip.entries()) {
        std::string target = destination + entry.name;
        if (!isInnerName(entry.name)) {
            logLine("%s leads out of its folder with \"%s\"", zipFile, entry.name);
            return false;
        }
        if (entry.folder()) {
            if (!createDirectory(target)) return false;
            createdDirs.push_back(target);
            continue;
        }
        auto content = zip.read(entry);
        if (!content) return false;
        if (!Files::get().write(target, {reinterpret_cast<const char*>(content->data()), content->size()}))
            return false;
    }
    return true;
}
