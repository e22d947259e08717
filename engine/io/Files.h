#pragma once

#include <cstdint>
#include <memory>
#include <mutex>
#include <optional>
#include <shared_mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

class ZpExplorer;
namespace zp {
class IReadFile;
}

using Bytes = std::vector<uint8_t>;

// Whether a name that comes from outside, put behind a folder's, stays below that folder.
bool isInnerName(std::string_view name);

// Finds and reads files by name: in the mounted packages first (the last one mounted wins), then along the search
// paths, then in the app's assets. Relative search paths lie in the assets. A "full path" may be no path on disk: read
// through here, not with fopen. Reading is safe from any thread; mounting and search paths belong to the main thread.
class Files {
public:
    static Files& get();
    ~Files();

    std::string fullPath(const std::string& name) const;  // the name itself when nothing is found
    bool exists(const std::string& name) const;
    int64_t size(const std::string& name) const;  // −1 when missing
    std::optional<Bytes> read(const std::string& name) const;
    std::string getFileContent(const std::string& name) const;  // "" when missing

    void addSearchPath(std::string path);
    void setSearchPaths(std::vector<std::string> paths);
    const std::vector<std::string>& getSearchPaths() const { return searchPaths_; }

    std::string writablePath() const;  // ends with "/"
    // Writes beside the target and renames, so that a crash leaves the old file or the new one. Makes missing folders.
    enum class Readers { All, Owner };
    // What can be made anew needn't wait for the disk; a power failure may leave it empty.
    enum class Disk { Wait, Later };
    bool write(const std::string& path, std::string_view content, Readers readers = Readers::All,
               Disk disk = Disk::Wait);
    bool move(const std::string& from, const std::string& to);  // on disk, over what is there

    // A package opened from the app's own assets (inApk) or from a file. Null when it is damaged or already mounted.
    ZpExplorer* addExplorer(const std::string& path, bool inApk);
    bool removeExplorer(const std::string& path);
    ZpExplorer* getZpExplorer(const std::string& path) const;
    void getZpExploreLst(std::vector<std::string>& list) const;  // appends the paths in the order of mounting
    void addZpSearchPath(const std::string& path);               // for packages mounted from now on

    // The folder that stands for the app's assets on a desktop; ends with "/".
    void setAssetFolder(std::string folder);
    const std::string& getAssetFolder() const { return assetFolder_; }

    // Forgets packages, search paths and remembered answers.
    void reset();

private:
    Files();
    std::string find(const std::string& name) const;
    std::unique_ptr<zp::IReadFile> openPacked(const std::string& name) const;
    std::pair<std::unique_ptr<zp::IReadFile>, std::string> locate(const std::string& name) const;
    template <class Content>
    bool readInto(Content& content, const std::string& name) const;

    mutable std::shared_mutex mutex_;  // all but the remembered answers
    std::vector<std::string> searchPaths_;
    std::vector<std::string> packageSearchPaths_;
    std::vector<std::unique_ptr<ZpExplorer>> explorers_;
    std::string assetFolder_;

    mutable std::mutex answersMutex_;
    mutable std::unordered_map<std::string, std::string> answers_;  // full paths by name
};
