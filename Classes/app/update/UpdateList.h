#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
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

// The files that the update server offers. The last line that names a file decides about it.
class UpdateList {
public:
    struct File {
        std::string name;
        std::string version;
        std::vector<std::string> md5s;  // of all lines, the newest last
        float size = 0;                 // in MB
        int place = 0;                  // in the list, from 1

        bool isRetired() const { return size < 0; }
        // Whether a file with this digest can be used. An older one can: a cache may still have that.
        bool accepts(const std::string& digest) const;
    };

    // Adds the lines of a list:  1.0.3 a.zpk|b.zpk 2.5|0.1 DIGEST|DIGEST
    void parseServerDownloadFile(std::string_view text);
    const std::vector<DFInfo>& entries() const { return entries_; }
    std::string_view getNewestVersion() const;  // "" without entries

    // By listed or stored name; one without a name, at place 0, when it isn't listed.
    const File& find(const std::string& name) const;
    bool offers(const std::string& name) const { return find(name).place > 0 && !find(name).isRetired(); }
    const std::string& getMD5ByFileName(const std::string& name) const;  // the newest; "" when unknown
    std::vector<const File*> getFiles() const;                           // in the list's order
    float getTotalSize() const;                                          // in MB

private:
    std::vector<DFInfo> entries_;
    std::unordered_map<std::string, File> files_;  // by stored name
    int places_ = 0;
};

using LocalFiles = std::unordered_map<std::string, std::string>;  // digests by stored name, "" for a missing file

struct DownloadChoice {
    std::vector<std::string> downloadList, deleteList;
    float totalDownSize = 0;  // in MB
};
// What a device at this version lacks or has in another form, in the list's order, and what it has to delete.
DownloadChoice pickDownloadFileLst(const LocalFiles& localFiles, const UpdateList& list, std::string_view localVersion);

// The stored names in a list of downloaded files, one a line.
std::vector<std::string> parseLocalDownloadFile(std::string_view text);

std::string getFirstLine(std::string_view text);  // that isn't empty, without a byte order mark
// Whether it can be a version file or a list, and no page or message in its place, such as "404 page not found".
bool beginsWithVersion(std::string_view text);

// Below 0 when a is older, 0 when they are equal. Four fields count; a missing one is 0.
int compareVersions(std::string_view a, std::string_view b);
