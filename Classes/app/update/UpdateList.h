#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// A line of the update server's list: the files that came with one version. A negative size retires its file. Sizes and
// digests may be fewer than names; a name that nobody may write to is left empty.
struct DFInfo {
    std::string version;
    std::vector<std::string> names;
    std::vector<float> sizes;  // in MB
    std::vector<std::string> md5s;
};

// The name under which a listed file is kept: "x.temp" becomes "x.zip".
std::string storedName(std::string name);

// The files that the update server offers.
class UpdateList {
public:
    // Adds the lines of a list:  1.0.3 a.zpk|b.zpk 2.5|0.1 DIGEST|DIGEST
    void parseServerDownloadFile(std::string_view text);
    const std::vector<DFInfo>& entries() const { return entries_; }

    // By listed or stored name.
    bool offers(const std::string& name) const { return files_.contains(storedName(name)); }  // no retired ones
    const std::string& getMD5ByFileName(const std::string& name) const;  // the first one listed; "" when unknown
    // A file may be listed in several versions, and the server has only one of them.
    bool listsDigest(const std::string& name, const std::string& digest) const;
    const std::string& getListedName(const std::string& name) const { return find(name).name; }
    float getTotalSize() const;  // in MB

private:
    struct File {
        std::string name;
        std::vector<std::string> md5s;
    };
    const File& find(const std::string& name) const;

    std::vector<DFInfo> entries_;
    std::unordered_map<std::string, File> files_;  // by stored name
};

struct DownloadChoice {
    std::vector<std::string> downloadList, deleteList;
    float totalDownSize = 0;  // in MB
};
// What a device at this version lacks, in the list's order, and what it has to delete.
DownloadChoice pickDownloadFileLst(std::unordered_set<std::string> localFiles, const UpdateList& list,
                                   std::string_view localVersion);

// The stored names in a list of downloaded files, one a line.
std::vector<std::string> parseLocalDownloadFile(std::string_view text);

// Whether it can be a version file or a list, and is no page that a network shows in their place.
bool beginsWithVersion(std::string_view text);

// Below 0 when a is older, 0 when they are equal. Four fields count; a missing one is 0.
int compareVersions(std::string_view a, std::string_view b);
