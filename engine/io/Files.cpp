#include "engine/io/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "engine/base/Format.h"
#include "engine/base/Platform.h"
#include "engine/io/ZpExplorer.h"
#include "engine/jni/Jni.h"

namespace {

// A picture that the renderer makes itself.
constexpr std::string_view kBuiltInPicture = "white_2x2_image";

class Descriptor {
public:
    explicit Descriptor(int value) : value(value) {}
    ~Descriptor() {
        if (value >= 0) ::close(value);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    const int value;
};

bool isAbsolute(const std::string& path) { return !path.empty() && path[0] == '/'; }

// Of a file on disk, or, where the path is relative, among the assets. −1: none.
int64_t sizeOf(const std::string& path) {
    if (!isAbsolute(path)) {
        auto asset = jni::openAsset(path);
        return asset ? asset->size() : -1;
    }
    struct stat status;
    return ::stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode) ? int64_t{status.st_size} : -1;
}

template <class Content>
bool readFromDisk(const std::string& path, Content& content) {
    Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat status;
    if (file.value < 0 || ::fstat(file.value, &status) != 0 || !S_ISREG(status.st_mode)) return false;
    content.resize(static_cast<std::size_t>(status.st_size));
    std::size_t done = 0;
    while (done < content.size()) {
        ssize_t got = ::read(file.value, content.data() + done, content.size() - done);
        if (got < 0) return false;
        if (got == 0) break;
        done += static_cast<std::size_t>(got);
    }
    content.resize(done);
    return true;
}

template <class Content>
bool readWhole(jni::Asset& asset, Content& content) {
    content.resize(static_cast<std::size_t>(std::max<int64_t>(0, asset.size())));
    std::size_t done = 0;
    while (done < content.size()) {
        int64_t got = asset.read(content.data() + done, static_cast<int64_t>(content.size() - done));
        if (got <= 0) return false;
        done += static_cast<std::size_t>(got);
    }
    return true;
}

std::string asFolder(std::string path) {
    if (!path.empty() && path.back() != '/') path += '/';
    return path;
}

}  // namespace

bool isInnerName(std::string_view name) {
    if (name.empty() || name.size() > 1023 || name.find('\\') != name.npos) return false;
    if (std::ranges::any_of(name, [](char c) { return static_cast<unsigned char>(c) < ' ' || c == 0x7F; }))
        return false;
    while (true) {
        auto slash = name.find('/');
        std::string_view part = name.substr(0, slash);
        if (part == ".." || part == "." || (part.empty() && slash != name.npos)) return false;
        if (slash == name.npos) return true;
        name.remove_prefix(slash + 1);
    }
}

Files& Files::get() {
    static Files files;
    return files;
}

Files::Files() = default;
Files::~Files() = default;

std::string Files::fullPath(const std::string& name) const {
    if (name.empty() || name == kBuiltInPicture || isAbsolute(name)) return name;
    std::shared_lock lock(mutex_);
    std::string found = find(name);
    return found.empty() ? name : found;
}

// "" when the name is nowhere.
std::string Files::find(const std::string& name) const {
    {
        std::lock_guard answersLock(answersMutex_);
        // An answer on disk may have been deleted since.
        auto known = answers_.find(name);
        if (known != answers_.end() && (!isAbsolute(known->second) || sizeOf(known->second) >= 0)) return known->second;
    }
    auto isPacked = [&](const std::string& path) {
        return std::ranges::any_of(explorers_, [&](const auto& explorer) { return explorer->hasFile(path); });
    };
    auto remember = [&](const std::string& path) {
        std::lock_guard answersLock(answersMutex_);
        return answers_[name] = path;
    };
    if (isPacked(name)) return remember(name);
    // A file on disk covers the asset of the same path.
    auto covering = [&](const std::string& path) {
        for (const auto& folder : searchPaths_)
            if (isAbsolute(folder) && sizeOf(folder + path) >= 0) return folder + path;
        return path;
    };
    for (const auto& folder : searchPaths_) {
        const std::string path = folder + name;
        if (!isAbsolute(path) && isPacked(path)) return remember(path);
        if (sizeOf(path) >= 0) return remember(isAbsolute(path) ? path : covering(path));
    }
    return sizeOf(name) >= 0 ? remember(name) : "";
}

// The last one mounted wins, so that an update covers what it replaces.
std::unique_ptr<zp::IReadFile> Files::openPacked(const std::string& name) const {
    if (isAbsolute(name)) return nullptr;
    std::shared_lock lock(mutex_);
    for (auto explorer = explorers_.rbegin(); explorer != explorers_.rend(); ++explorer)
        if (auto file = (*explorer)->openFile(name)) return file;
    return nullptr;
}

// Either the packed file or, with null, where it should lie outside the packages.
std::pair<std::unique_ptr<zp::IReadFile>, std::string> Files::locate(const std::string& name) const {
    if (auto file = openPacked(name)) return {std::move(file), name};
    std::string path = fullPath(name);
    return {path == name ? nullptr : openPacked(path), path};
}

template <class Content>
bool Files::readInto(Content& content, const std::string& name) const {
    auto [file, path] = locate(name);
    if (file) {
        content.resize(file->size());
        return file->read(content.data(), file->size()) == file->size();
    }
    if (isAbsolute(path)) return readFromDisk(path, content);
    auto asset = jni::openAsset(path);
    return asset && readWhole(*asset, content);
}

std::optional<Bytes> Files::read(const std::string& name) const {
    Bytes content;
    return readInto(content, name) ? std::optional(std::move(content)) : std::nullopt;
}

std::string Files::getFileContent(const std::string& name) const {
    std::string content;
    return readInto(content, name) ? content : "";
}

int64_t Files::size(const std::string& name) const {
    auto [file, path] = locate(name);
    return file ? file->size() : sizeOf(path);
}

bool Files::exists(const std::string& name) const {
    if (name.empty() || isAbsolute(name)) return size(name) >= 0;
    std::shared_lock lock(mutex_);
    return !find(name).empty();
}

void Files::addSearchPath(std::string path) {
    std::unique_lock lock(mutex_);
    searchPaths_.push_back(asFolder(std::move(path)));
    answers_.clear();
}

void Files::setSearchPaths(std::vector<std::string> paths) {
    std::unique_lock lock(mutex_);
    for (auto& path : paths) path = asFolder(std::move(path));
    searchPaths_ = std::move(paths);
    answers_.clear();
}

void Files::setAssetFolder(std::string folder) {
    std::unique_lock lock(mutex_);
    assetFolder_ = asFolder(std::move(folder));
    answers_.clear();
}

std::string Files::writablePath() const { return platform().writableFolder(); }

bool Files::write(const std::string& path, std::string_view content, Readers readers, Disk disk) {
    std::error_code failed;
    auto folder = std::filesystem::path(path).parent_path();
    if (!folder.empty()) std::filesystem::create_directories(folder, failed);

    std::string beside = path + ".new";
    ::unlink(beside.c_str());  // left by a crash, perhaps with other rights
    {
        Descriptor file(
            ::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, readers == Readers::Owner ? 0600 : 0666));
        bool written = file.value >= 0;
        while (written && !content.empty()) {
            ssize_t count = ::write(file.value, content.data(), content.size());
            written = count > 0;
            if (written) content.remove_prefix(static_cast<std::size_t>(count));
        }
        if (!written || (disk == Disk::Wait && ::fsync(file.value) != 0)) {
            logWarning("can't write %s", path);
            ::unlink(beside.c_str());
            return false;
        }
    }
    if (::rename(beside.c_str(), path.c_str()) != 0) {
        logWarning("can't write %s", path);
        ::unlink(beside.c_str());
        return false;
    }
    std::unique_lock lock(mutex_);
    // The new file may cover another of its name.
    const std::string_view file = std::string_view(path).substr(path.rfind('/') + 1);
    std::erase_if(answers_, [file](const auto& answer) { return answer.first.ends_with(file); });
    return true;
}

bool Files::move(const std::string& from, const std::string& to) {
    if (std::rename(from.c_str(), to.c_str())) return false;
    std::unique_lock lock(mutex_);
    answers_.clear();
    return true;
}

ZpExplorer* Files::addExplorer(const std::string& path, bool inApk) {
    if (path.empty()) return nullptr;
    std::string full = inApk ? path : fullPath(path);
    logLine("fullPath = %s", full);
    if (getZpExplorer(full)) return nullptr;
    auto explorer = std::make_unique<ZpExplorer>();
    if (!explorer->open(full, inApk)) {
        logLine("%s is no sound package and stays out", full);
        return nullptr;
    }
    logLine("open zpk succ %s", full);
    for (const auto& folder : packageSearchPaths_) explorer->addSearchPath(folder);
    std::unique_lock lock(mutex_);
    answers_.clear();
    return explorers_.emplace_back(std::move(explorer)).get();
}

bool Files::removeExplorer(const std::string& path) {
    std::unique_lock lock(mutex_);
    answers_.clear();
    return std::erase_if(explorers_, [&](const auto& explorer) { return explorer->packageFilename() == path; }) > 0;
}

ZpExplorer* Files::getZpExplorer(const std::string& path) const {
    auto found = std::ranges::find(explorers_, path, [](const auto& explorer) { return explorer->packageFilename(); });
    return found == explorers_.end() ? nullptr : found->get();
}

void Files::getZpExploreLst(std::vector<std::string>& list) const {
    for (const auto& explorer : explorers_) list.push_back(explorer->packageFilename());
}

void Files::addZpSearchPath(const std::string& path) { packageSearchPaths_.push_back(path); }

void Files::reset() {
    std::unique_lock lock(mutex_);
    explorers_.clear();
    packageSearchPaths_.clear();
    searchPaths_.clear();
    answers_.clear();
}
