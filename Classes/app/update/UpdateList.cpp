#include "Classes/app/update/UpdateList.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <utility>

#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/io/Files.h"

namespace {

// The update's own files, and the mark of test devices.
constexpr std::array<std::string_view, 6> kReserved = {
    "version.txt", "download_files.txt", "local_version.txt", "local_download_files.txt", "local_uncompress_file.txt",
    "test.txt"};

bool mayBeWritten(std::string_view name) {
    if (!isInnerName(name) || name.ends_with('/')) return false;
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; };
    return std::ranges::none_of(kReserved,
                                [&](std::string_view own) { return std::ranges::equal(name, own, {}, lower); });
}

template <class Line>
void forEachLine(std::string_view text, Line&& line) {
    while (!text.empty()) {
        const std::size_t end =
            std::ranges::find_if(text, [](char c) { return c == '\r' || c == '\n'; }) - text.begin();
        if (end) line(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

}  // namespace

void UpdateList::parseServerDownloadFile(std::string_view text) {
    const auto lines = static_cast<std::size_t>(std::ranges::count(text, '\n')) + 1;
    entries_.reserve(lines);
    files_.reserve(lines);
    forEachLine(text, [this](std::string_view line) {
        std::array<std::string_view, 4> fields;
        for (auto& field : fields) {
            field = line.substr(0, line.find(' '));
            line.remove_prefix(std::min(field.size() + 1, line.size()));
        }
        DFInfo entry{.version = std::string(fields[0]), .names = split(fields[1], "|"), .md5s = split(fields[3], "|")};
        for (const auto& size : split(fields[2], "|")) entry.sizes.push_back(std::strtof(size.c_str(), nullptr));

        for (std::size_t i = 0; i < entry.names.size(); ++i) {
            std::string& name = entry.names[i];
            if (name.empty()) continue;
            if (!mayBeWritten(name)) {
                logLine("The update list names a file that it may not: %s", name);
                name.clear();
            } else if (i >= entry.sizes.size() || entry.sizes[i] >= 0) {
                File& file = files_.try_emplace(storedName(name), File{name}).first->second;
                if (i < entry.md5s.size() && !entry.md5s[i].empty()) file.md5s.push_back(entry.md5s[i]);
            }
        }
        entries_.push_back(std::move(entry));
    });
}

const UpdateList::File& UpdateList::find(const std::string& name) const {
    static const File none;
    auto found = files_.find(storedName(name));
    return found == files_.end() ? none : found->second;
}

const std::string& UpdateList::getMD5ByFileName(const std::string& name) const {
    static const std::string none;
    const auto& digests = find(name).md5s;
    return digests.empty() ? none : digests.front();
}

bool UpdateList::listsDigest(const std::string& name, const std::string& digest) const {
    return std::ranges::count(find(name).md5s, digest) > 0;
}

float UpdateList::getTotalSize() const {
    float total = 0;
    for (const auto& entry : entries_)
        for (float size : entry.sizes) total += size;
    return total;
}

DownloadChoice pickDownloadFileLst(std::unordered_set<std::string> localFiles, const UpdateList& list,
                                   std::string_view localVersion) {
    DownloadChoice choice;
    std::string_view version = localVersion;  // many lines in a row have the same
    bool newer = false;
    for (const auto& entry : list.entries()) {
        if (std::exchange(version, entry.version) != entry.version) newer = compareVersions(localVersion, version) < 0;
        for (std::size_t i = 0; i < entry.names.size(); ++i) {
            const std::string& name = entry.names[i];
            float size = i < entry.sizes.size() ? entry.sizes[i] : 0;
            if (name.empty()) continue;
            if (size < 0) {
                choice.deleteList.push_back(name);
            } else if (newer && localFiles.insert(storedName(name)).second) {
                choice.downloadList.push_back(name);
                choice.totalDownSize += size;
            }
        }
    }
    return choice;
}

std::vector<std::string> parseLocalDownloadFile(std::string_view text) {
    std::vector<std::string> names;
    forEachLine(text, [&names](std::string_view line) {
        if (mayBeWritten(line)) names.push_back(storedName(std::string(line)));
    });
    return names;
}

bool beginsWithVersion(std::string_view text) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    std::size_t first = text.find_first_not_of("\r\n");
    if (first == std::string_view::npos) return true;
    std::string_view word = text.substr(first, text.find_first_of(" \r\n", first) - first);
    return !word.empty() && word.find_first_not_of("0123456789.") == std::string_view::npos;
}

int compareVersions(std::string_view a, std::string_view b) {
    auto first = splitToVec(a, "."), second = splitToVec(b, ".");
    first.resize(4);
    second.resize(4);
    for (std::size_t i = 0; i < 4; ++i)
        if (first[i] != second[i]) return first[i] < second[i] ? -1 : 1;
    return 0;
}

std::string storedName(std::string name) {
    if (name.ends_with(".temp")) name.replace(name.size() - 4, 4, "zip");
    return name;
}
