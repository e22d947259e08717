#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Reads a zip archive from disk, entry by entry. Names come from outside: see isInnerName() before they become paths.
class ZipReader {
public:
    explicit ZipReader(const std::string& path);
    ~ZipReader();

    bool isOpen() const;  // false when missing or damaged
    struct Entry {
        std::string name;
        uint64_t size;
        bool folder() const { return !name.empty() && name.back() == '/'; }

        uint64_t position;  // of its header in the archive
        uint64_t packedSize;
        uint32_t checksum;
        uint16_t method;
        uint16_t flags;
    };
    const std::vector<Entry>& entries() const;

    // Hands over the content piece by piece, until `write` answers false. Answers whether all of it came and is sound.
    bool read(const Entry& entry, const std::function<bool(std::string_view piece)>& write);
    std::optional<std::vector<uint8_t>> read(const Entry& entry);

private:
    struct State;
    std::unique_ptr<State> state_;
};
