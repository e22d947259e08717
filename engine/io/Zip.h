#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Reads a zip archive from disk, entry by entry.
class ZipReader {
public:
    explicit ZipReader(const std::string& path);
    ~ZipReader();

    bool isOpen() const;
    struct Entry {
        std::string name;
        uint64_t size;
        bool folder() const { return !name.empty() && name.back() == '/'; }
    };
    const std::vector<Entry>& entries() const;
    std::optional<std::vector<uint8_t>> read(const Entry& entry);  // nothing when damaged

private:
    struct State;
    std::unique_ptr<State> state_;
};
