#include "engine/io/Zip.h"

#include <zlib.h>

#include <algorithm>
#include <cstdio>

#include "engine/base/Format.h"

namespace {

// Records are little-endian and not aligned.
uint32_t number(const uint8_t* from, int bytes) {
    uint32_t value = 0;
    while (bytes--) value = value << 8 | from[bytes];
    return value;
}
uint16_t u16(const uint8_t* from) { return static_cast<uint16_t>(number(from, 2)); }
uint32_t u32(const uint8_t* from) { return number(from, 4); }

constexpr uint32_t kFileHeader = 0x04034b50, kDirectoryHeader = 0x02014b50, kEndRecord = 0x06054b50;
constexpr std::size_t kFileHeaderSize = 30, kDirectoryHeaderSize = 46, kEndRecordSize = 22, kLongestComment = 0xFFFF;
constexpr uint16_t kStored = 0, kDeflated = 8, kEncrypted = 1;
constexpr std::size_t kPiece = 81'920;

}  // namespace

struct ZipReader::State {
    std::unique_ptr<std::FILE, decltype([](std::FILE* file) { std::fclose(file); })> file;
    uint64_t size = 0;
    std::vector<Entry> entries;

    bool readAt(uint64_t position, uint8_t* to, std::size_t count) {
        return position <= size && count <= size - position &&
               !fseeko(file.get(), static_cast<off_t>(position), SEEK_SET) &&
               std::fread(to, 1, count, file.get()) == count;
    }

    bool readDirectory() {
        if (!file || fseeko(file.get(), 0, SEEK_END)) return false;
        size = static_cast<uint64_t>(std::max<off_t>(0, ftello(file.get())));
        std::vector<uint8_t> tail(std::min<uint64_t>(size, kEndRecordSize + kLongestComment));
        if (tail.size() < kEndRecordSize || !readAt(size - tail.size(), tail.data(), tail.size())) return false;
        const uint8_t* end = tail.data() + tail.size() - kEndRecordSize;
        while (u32(end) != kEndRecord)
            if (end-- == tail.data()) return false;

        std::size_t count = u16(end + 10);
        std::vector<uint8_t> directory(std::min<uint64_t>(u32(end + 12), size));
        if (!readAt(u32(end + 16), directory.data(), directory.size())) return false;
        const uint8_t* from = directory.data();
        std::size_t left = directory.size();
        while (entries.size() < count) {
            if (left < kDirectoryHeaderSize || u32(from) != kDirectoryHeader) return false;
            std::size_t nameSize = u16(from + 28);
            std::size_t used = kDirectoryHeaderSize + nameSize + u16(from + 30) + u16(from + 32);
            if (left < used) return false;
            entries.push_back({.name = std::string(from + kDirectoryHeaderSize, from + kDirectoryHeaderSize + nameSize),
                               .size = u32(from + 24),
                               .position = u32(from + 42),
                               .packedSize = u32(from + 20),
                               .checksum = u32(from + 16),
                               .method = u16(from + 10),
                               .flags = u16(from + 8)});
            from += used;
            left -= used;
        }
        return true;
    }
};

ZipReader::ZipReader(const std::string& path) : state_(std::make_unique<State>()) {
    state_->file.reset(std::fopen(path.c_str(), "rb"));
    if (state_->readDirectory()) return;
    logLine("%s can't be read as a zip archive", path);
    state_->file.reset();
    state_->entries.clear();
}

ZipReader::~ZipReader() = default;
bool ZipReader::isOpen() const { return state_->file != nullptr; }
const std::vector<ZipReader::Entry>& ZipReader::entries() const { return state_->entries; }

bool ZipReader::read(const Entry& entry, const std::function<bool(std::string_view piece)>& write) {
    uint8_t header[kFileHeaderSize];
    if (!isOpen() || (entry.flags & kEncrypted) || (entry.method != kStored && entry.method != kDeflated)) return false;
    if (!state_->readAt(entry.position, header, sizeof header) || u32(header) != kFileHeader) return false;
    uint64_t position = entry.position + sizeof header + u16(header + 26) + u16(header + 28);

    uint64_t left = entry.packedSize, written = 0;
    uLong checksum = crc32(0, nullptr, 0);
    auto hand = [&](const uint8_t* piece, std::size_t count) {
        written += count;
        checksum = crc32(checksum, piece, static_cast<uInt>(count));
        return written <= entry.size && (!count || write({reinterpret_cast<const char*>(piece), count}));
    };

    std::vector<uint8_t> packed(kPiece), plain(entry.method == kDeflated ? kPiece : 0);
    z_stream stream{};
    if (entry.method == kDeflated && inflateInit2(&stream, -MAX_WBITS) != Z_OK) return false;
    bool sound = true;
    while (sound && left) {
        auto count = static_cast<std::size_t>(std::min<uint64_t>(left, packed.size()));
        sound = state_->readAt(position, packed.data(), count);
        position += count;
        left -= count;
        if (entry.method == kStored) {
            sound = sound && hand(packed.data(), count);
            continue;
        }
        stream.next_in = packed.data();
        stream.avail_in = static_cast<uInt>(count);
        int result = Z_OK;
        do {
            stream.next_out = plain.data();
            stream.avail_out = static_cast<uInt>(plain.size());
            result = inflate(&stream, Z_NO_FLUSH);
            sound = sound && (result == Z_OK || result == Z_STREAM_END || result == Z_BUF_ERROR) &&
                    hand(plain.data(), plain.size() - stream.avail_out);
        } while (sound && result == Z_OK && !stream.avail_out);
    }
    if (entry.method == kDeflated) inflateEnd(&stream);
    return sound && written == entry.size && checksum == entry.checksum;
}

std::optional<std::vector<uint8_t>> ZipReader::read(const Entry& entry) {
    std::vector<uint8_t> content;
    bool sound = read(entry, [&](std::string_view piece) {
        content.insert(content.end(), piece.begin(), piece.end());
        return true;
    });
    return sound ? std::optional(std::move(content)) : std::nullopt;
}
