/*
 * Collects files in memory and joins them into one package: header, stored files, entry table,
 * name list. Adding a file compresses it if that helps, appends its bytes and records an entry,
 * its user data and its name in the same order. Finishing builds the tables from these records and
 * only then knows their offsets and sizes. It works on a copy of the header, so more files can be
 * added afterwards and the package finished again.
 */
#pragma once

#include <zlib.h>

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "engine/io/PackageFormat.h"

// Makes resource packages; the game only reads them. See PackageFormat.h for what they look like.
class PackageWriter {
public:
    // The chunk size must be above zero, since pack divides by it.
    explicit PackageWriter(uint32_t chunkSize = 1 << 18) {
        header_.chunkSize = chunkSize;
        header_.fileEntryOffset = sizeof header_;
    }

    // Packs the file where that makes it smaller.
    void add(std::string_view name, std::string_view content, std::string_view userData = {}) {
        std::string packed = pack(content, header_.chunkSize);
        // Content that only stays equal in length is stored plain. An empty file is too, as its
        // zlib stream would be longer than nothing.
        bool smaller = packed.size() < content.size();
        addStored(name, smaller ? packed : content, content.size(), smaller ? zp::kInChunks : 0, userData);
    }

    // A file as it shall lie in the package.
    void addStored(std::string_view name, std::string_view stored, std::size_t size, uint32_t flag,
                   std::string_view userData = {}) {
        zp::FileEntry entry;
        // Counted from the start of the package, so it must be taken before files_ grows. After a
        // first file of 10 stored bytes, the second lies at the header's size plus 10.
        entry.byteOffset = sizeof header_ + files_.size();
        entry.nameHash = zp::nameHash(name);
        entry.packSize = entry.availableSize = static_cast<uint32_t>(stored.size());
        entry.originSize = static_cast<uint32_t>(size);
        entry.flag = flag;
        // The checksum covers the stored bytes, so it can be checked without unpacking.
        entry.contentHash = crc32(0, reinterpret_cast<const Bytef*>(stored.data()), entry.packSize);
        files_ += stored;
        entries_.push_back(entry);
        userData_.emplace_back(userData);
        // A line feed ends each name, so no name may contain one.
        names_.append(name) += '\n';
    }

    // The whole package. User data is cut or filled with zeros to `userDataSize` bytes a file.
    std::string finish(uint32_t userDataSize = 0, bool packTables = true) const {
        zp::PackageHeader header = header_;
        header.fileCount = static_cast<uint32_t>(entries_.size());
        // The distance from one entry to the next includes the user data that follows each entry.
        header.fileEntrySize = static_cast<uint32_t>(sizeof(zp::FileEntry)) + userDataSize;
        std::string table;
        for (std::size_t i = 0; i < entries_.size(); ++i) {
            table.append(reinterpret_cast<const char*>(&entries_[i]), sizeof entries_[i]);
            std::string data = userData_[i];
            data.resize(userDataSize);
            table += data;
        }
        // Their sizes tell whether the tables are packed, so that a stream as long as its content can't be used.
        auto stored = [&](const std::string& plain) {
            std::string packed = deflated(plain);
            return packTables && packed.size() < plain.size() ? packed : plain;
        };
        std::string storedTable = stored(table), storedNames = stored(names_);
        header.fileEntryOffset = sizeof header + files_.size();
        header.allFileEntrySize = static_cast<uint32_t>(storedTable.size());
        header.filenameOffset = header.fileEntryOffset + storedTable.size();
        header.allFilenameSize = static_cast<uint32_t>(storedNames.size());
        // The plain size of the names is written down because nothing else gives it; that of the
        // table is fileCount times fileEntrySize.
        header.originFilenamesSize = static_cast<uint32_t>(names_.size());
        return std::string(reinterpret_cast<const char*>(&header), sizeof header) + files_ + storedTable + storedNames;
    }

    static std::string deflated(std::string_view plain) {
        // compressBound gives the longest possible result; compress2 then sets size to the real
        // length, to which the buffer is cut.
        uLongf size = compressBound(plain.size());
        std::string packed(size, '\0');
        compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(plain.data()),
                  plain.size(), Z_BEST_COMPRESSION);
        packed.resize(size);
        return packed;
    }

    // A file's stored form in chunks.
    static std::string pack(std::string_view content, uint32_t chunkSize) {
        // Content that fits into one chunk is a single stream without a table of positions.
        if (content.size() <= chunkSize) return deflated(content);
        // Rounds up: 600,000 bytes in chunks of 262,144 make 3, the last one shorter.
        std::size_t count = (content.size() + chunkSize - 1) / chunkSize;
        std::string positions, chunks;
        for (std::size_t i = 0; i < count; ++i) {
            // Positions count from the start of the stored form, past the table itself. With 3
            // chunks the first is at 12, and if it packs to 500 bytes the second is at 512.
            auto position = static_cast<uint32_t>(count * sizeof(uint32_t) + chunks.size());
            positions.append(reinterpret_cast<const char*>(&position), sizeof position);
            std::string_view chunk = content.substr(i * chunkSize, chunkSize);
            std::string packed = deflated(chunk);
            // A chunk that doesn't shrink stays plain, so a stored length equal to its plain
            // length marks it.
            chunks += packed.size() < chunk.size() ? packed : chunk;
        }
        return positions + chunks;
    }

private:
    zp::PackageHeader header_;
    std::string files_;
    std::vector<zp::FileEntry> entries_;
    std::vector<std::string> userData_;
    std::string names_;
};
