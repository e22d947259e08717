#pragma once

#include <cstdint>
#include <string_view>

// What a resource package looks like on disk: header, files, table of entries, names. Little-endian throughout.
namespace zp {

struct PackageHeader {
    char sign[4] = {'Z', 'P', 'A', 'K'};
    char version[4] = {'0', '3', '0', '0'};
    uint32_t headerSize = 128;
    uint32_t fileCount = 0;
    uint64_t fileEntryOffset = 0;
    uint64_t filenameOffset = 0;
    uint32_t allFileEntrySize = 0;     // as stored: another size than fileCount × fileEntrySize means a zlib stream
    uint32_t allFilenameSize = 0;      // as stored
    uint32_t originFilenamesSize = 0;  // unpacked; the same when stored plain
    uint32_t chunkSize = 0;
    uint32_t flag = 0;
    uint32_t fileEntrySize = 48;  // what follows the first 48 bytes of an entry is user data; 0 means 48
    uint32_t reserved[18] = {};
};
static_assert(sizeof(PackageHeader) == 128);

struct FileEntry {
    uint64_t byteOffset = 0;
    uint64_t nameHash = 0;
    uint32_t packSize = 0;
    uint32_t originSize = 0;
    uint32_t flag = 0;
    uint32_t chunkSize = 0;  // 0: the header's
    uint64_t contentHash = 0;
    uint32_t availableSize = 0;
    uint32_t reserved = 0;
};
static_assert(sizeof(FileEntry) == 48);

// An entry's flags.
constexpr uint32_t kDeleted = 1;   // every look-up passes it over
constexpr uint32_t kInChunks = 2;  // packed: a zlib stream for each chunk, their positions first when there are several

constexpr uint32_t kSmallestChunk = 4096;
constexpr uint32_t kMostFiles = 1 << 18;
constexpr std::size_t kLongestName = 1023;

constexpr uint64_t nameHash(std::string_view name) {
    uint64_t hash = 0;
    for (char c : name) {
        if (c == '\\') c = '/';
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
        hash = hash * 131 + static_cast<uint8_t>(c);
    }
    return hash;
}

}  // namespace zp
