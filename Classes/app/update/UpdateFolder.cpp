#include "Classes/app/update/UpdateFolder.h"

#include <algorithm>
#include <filesystem>
#include <ranges>

#include "Classes/app/update/UpdateList.h"
#include "Classes/core/util/Text.h"
#include "engine/io/Files.h"

namespace fs = std::filesystem;

static constexpr const char* kLocalFiles = "local_download_files.txt";

std::string UpdateFolder::path(const std::string& file) { return Files::get().writablePath() + "Sprigalla/" + file; }
std::string UpdateFolder::read(const std::string& file) { return Files::get().getFileContent(path(file)); }

std::string UpdateFolder::getVersionFormVersionFile(const std::string& file) {
    std::string text = read(file);
    return text.substr(0, text.find_first_of("\r\n"));
}

bool UpdateFolder::write(const std::string& file, const std::string& content) {
    return Files::get().write(path(file), content);
}

bool UpdateFolder::appLineToFileEnd(const std::string& file, const std::string& line) {
    std::string content = read(file);
    if (!content.empty() && !content.ends_with('\n')) content += '\n';
    return write(file, content + line + "\n");
}

std::string UpdateFolder::storedPath(const std::string& name) { return path(storedName(name)); }
bool UpdateFolder::moveIn(const std::string& name) { return Files::get().move(partPath(name), storedPath(name)); }
void UpdateFolder::setAside(const std::string& name) { Files::get().move(storedPath(name), partPath(name)); }

bool UpdateFolder::removeFile(const std::string& name) {
    std::string file = storedPath(name);
    Files::get().removeExplorer(file);
    std::error_code error;
    fs::remove(file, error);
    return !fs::exists(file, error);
}

std::vector<std::string> UpdateFolder::parseLocalDownloadFile() { return ::parseLocalDownloadFile(read(kLocalFiles)); }

bool UpdateFolder::removeDelFiles(const std::vector<std::string>& deleteList) {
    if (deleteList.empty()) return true;
    auto files = parseLocalDownloadFile();
    for (const auto& name : deleteList)
        if (removeFile(name)) std::erase(files, storedName(name));
    std::string list;
    for (const auto& name : files) list += name + "\n";
    return write(kLocalFiles, list);
}

void UpdateFolder::removeAllZpk() {
    std::vector<std::string> packages;
    Files::get().getZpExploreLst(packages);
    for (const auto& package : packages)
        if (package.starts_with(path()) && package.find("client.zpk") == std::string::npos)
            Files::get().removeExplorer(package);
    for (const auto& name : parseLocalDownloadFile()) removeFile(name);
}

void UpdateFolder::mount(const std::vector<std::string>& names) {
    Files& files = Files::get();
    bool added = false;
    for (const auto& name : parseLocalDownloadFile()) {
        if (!name.ends_with(".zpk") || std::ranges::count(names, name) == 0) continue;
        if (added) files.removeExplorer(storedPath(name));  // it would lie below the one just added
        added |= files.addExplorer(storedPath(name), false) != nullptr;
    }
}

void UpdateFolder::addResuorceToShearch() {
    auto paths = split(read("local_uncompress_file.txt"), "\n");
    paths.push_back(path());
    const auto& known = Files::get().getSearchPaths();
    for (auto& path : std::views::reverse(paths)) {
        if (path.empty()) continue;
        if (!path.ends_with('/')) path += '/';
        if (std::ranges::find(known, path) == known.end()) Files::get().addSearchPath(path);
    }
}
