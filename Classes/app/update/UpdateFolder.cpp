#include "Classes/app/update/UpdateFolder.h"

#include <algorithm>
#include <filesystem>
#include <unordered_set>

#include "Classes/core/util/Text.h"
#include "engine/io/Files.h"
#include "engine/io/Package.h"

namespace fs = std::filesystem;

std::string UpdateFolder::path(const std::string& file) { return Files::get().writablePath() + "Sprigalla/" + file; }
std::string UpdateFolder::read(const std::string& file) { return Files::get().getFileContent(path(file)); }

std::string UpdateFolder::getVersionFormVersionFile(const std::string& file) { return getFirstLine(read(file)); }

bool UpdateFolder::write(const std::string& file, const std::string& content) {
    return Files::get().write(path(file), content);
}

std::string UpdateFolder::storedPath(const std::string& name) { return path(storedName(name)); }
bool UpdateFolder::isListed(const UpdateList::File& file, const std::string& path, const std::string& digest) {
    const bool hasToOpen = file.md5s.empty() && file.name.ends_with(".zpk");
    return file.accepts(digest) && (!hasToOpen || zp::open(path, false));
}

void UpdateFolder::makeRoom(const std::string& name) {
    std::error_code error;
    const std::string file = storedName(name);
    for (auto slash = file.find('/'); slash != file.npos; slash = file.find('/', slash + 1))
        if (fs::is_regular_file(path(file.substr(0, slash)), error)) removeFile(file.substr(0, slash));
}

bool UpdateFolder::moveIn(const std::string& name) {
    std::error_code error;
    if (!fs::is_regular_file(partPath(name), error)) return false;
    if (fs::is_directory(storedPath(name), error)) fs::remove_all(storedPath(name), error);
    return Files::get().move(partPath(name), storedPath(name));
}

bool UpdateFolder::setAside(const std::string& name) { return Files::get().move(storedPath(name), partPath(name)); }

bool UpdateFolder::removeFile(const std::string& name) {
    std::string file = storedPath(name);
    Files::get().removeExplorer(file);
    std::error_code error;
    fs::remove(file, error);
    return !fs::exists(file, error);
}

void UpdateFolder::removePartsExcept(const std::vector<std::string>& names) {
    std::unordered_set<std::string> kept;
    for (const auto& name : names) kept.insert(partPath(name));
    for (const auto& name : parseLocalDownloadFile()) kept.insert(storedPath(name));  // it may be called so
    std::vector<fs::path> abandoned;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(path(), error), end; !error && entry != end; entry.increment(error))
        if (entry->path().extension() == ".part" && !kept.contains(entry->path().string()))
            abandoned.push_back(entry->path());
    for (const auto& part : abandoned) fs::remove(part, error);
}

std::vector<std::string> UpdateFolder::parseLocalDownloadFile() { return ::parseLocalDownloadFile(read(kLocalFiles)); }

bool UpdateFolder::writeLocalDownloadFile(std::vector<std::string> names, const UpdateList& list) {
    std::ranges::stable_sort(names, {}, [&list](const std::string& name) { return list.find(name).place; });
    std::string content;
    for (const auto& name : names) content += name + "\n";
    return content == read(kLocalFiles) || write(kLocalFiles, content);
}

static std::vector<std::string> mountedDownloads() {
    std::vector<std::string> packages;
    Files::get().getZpExploreLst(packages);
    std::erase_if(packages, [](const auto& package) { return !package.starts_with(UpdateFolder::path()); });
    return packages;
}

void UpdateFolder::removeAllZpk() {
    for (const auto& package : mountedDownloads()) Files::get().removeExplorer(package);
    for (const auto& name : parseLocalDownloadFile()) removeFile(name);
}

bool UpdateFolder::mount(const std::function<bool(const std::string& name)>& mayBeUsed, bool anew) {
    std::vector<std::string> wanted;
    for (const auto& name : parseLocalDownloadFile())
        if (name.ends_with(".zpk") && mayBeUsed(name)) wanted.push_back(storedPath(name));
    const auto before = mountedDownloads();
    if (before == wanted && !anew) return false;
    for (const auto& package : before) Files::get().removeExplorer(package);
    for (const auto& package : wanted) Files::get().addExplorer(package, false);
    return anew || mountedDownloads() != before;
}

bool UpdateFolder::holdsScripts(const std::string& name) {
    auto package = zp::open(storedPath(name), false);
    for (uint32_t i = 0; package && i < package->getFileCount(); ++i)
        if (package->getFileInfo(i)->name.ends_with(".lua")) return true;
    return false;
}

void UpdateFolder::addResuorceToShearch() {
    auto paths = split(read("local_uncompress_file.txt"), "\n");
    paths.push_back(path());
    std::ranges::reverse(paths);
    const auto& known = Files::get().getSearchPaths();
    for (auto& path : paths) {
        if (path.ends_with('\r')) path.pop_back();
        if (path.empty()) continue;
        if (!path.ends_with('/')) path += '/';
        if (std::ranges::find(known, path) == known.end()) Files::get().addSearchPath(path);
    }
}
