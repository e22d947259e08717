#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"

// A queue of bytes that grows as needed.
class Stream : public Object {
public:
    explicit Stream(std::size_t capacity = 1024) : area_(capacity) {}

    std::size_t lenght() const;
    bool write(std::string_view bytes);
    bool resize(std::size_t count);  // makes room for that many more bytes; false when there is no memory for them
    uint8_t readByte();              // 0 when empty, as from readInt32
    uint32_t readInt32();            // most significant byte first; reads nothing when fewer than four bytes are left
    std::string readBuffer(std::size_t count);  // all of them, or nothing
    void reset();

private:
    std::vector<uint8_t> area_;  // always one byte free: equal indexes mean empty
    std::size_t read_ = 0, write_ = 0;
};

// Bytes written in order, then read in order. Numbers go most significant byte first.
class Packet : public Object {
public:
    void write(std::string_view bytes) { bytes_ += bytes; }
    void write(uint32_t number);
    bool read(uint32_t& number);  // 0 when too few bytes are left
    bool read(void* destination, std::size_t count);
    void clear();
    const char* getData() const { return bytes_.empty() ? nullptr : bytes_.data(); }
    std::size_t getDataSize() const { return bytes_.size(); }

private:
    std::string bytes_;
    std::size_t position_ = 0;
};
