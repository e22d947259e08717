#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Object.h"

// A growing block of bytes with a place to write and a place to read. Numbers are stored big-endian, so the packet
// head, which travels little-endian, is not written with them.
class CCBuffer : public Object {
public:
    static CCBuffer* create(unsigned size = 512) { return make<CCBuffer>(size); }
    static CCBuffer* create(const char* bytes, unsigned length) { return make<CCBuffer>(bytes, length); }
    explicit CCBuffer(unsigned size = 512);
    CCBuffer(const char* bytes, unsigned length);
    CCBuffer* copy() const override;  // null when empty

    unsigned getWriterIndex() const { return writer_; }
    unsigned getReaderIndex() const { return reader_; }
    unsigned getContentSize() const { return content_; }
    unsigned length() const { return content_; }
    unsigned getBufferSize() const { return static_cast<unsigned>(block_.size()); }
    unsigned capacity() const { return getBufferSize(); }
    unsigned getReadableSize() const { return reader_ < content_ ? content_ - reader_ : 0; }
    const char* data() const { return block_.data(); }
    bool empty() const { return content_ == 0; }
    bool isReadable() const { return getReadableSize() > 0; }
    bool isReadable(unsigned count) const { return count > 0 && count <= getReadableSize(); }

    void setReaderIndex(unsigned index) { reader_ = index; }
    void setWriterIndex(unsigned index) { writer_ = index; }
    void moveReaderIndexToFront() { reader_ = 0; }
    void moveReaderIndexToBack() { reader_ = content_; }
    void moveWriterIndexToFront() { writer_ = 0; }
    void moveWriterIndexToBack() { writer_ = content_; }
    void markReaderIndex() { marked_ = reader_; }
    void resetReaderIndex() { reader_ = marked_; }
    void skipData(unsigned count);
    void reset() { writer_ = reader_ = marked_ = content_ = 0; }
    void clear();  // reset, and every byte becomes 0

    // All bytes and indexes move together; freed places become 0.
    void moveLeft(unsigned count);
    void moveRight(unsigned count);
    void discardReadContent() { moveLeft(reader_); }

    void writeData(const char* bytes, unsigned length);
    void writeChar(char value) { put(value, 1); }
    void writeUChar(unsigned char value) { put(value, 1); }
    void writeShort(int16_t value) { put(value, 2); }
    void writeUShort(uint16_t value) { put(value, 2); }
    void writeInt(int32_t value) { put(value, 4); }
    void writeUInt(uint32_t value) { put(value, 4); }
    void writeLongLong(int64_t value) { put(value, 8); }
    void writeULongLong(uint64_t value) { put(value, 8); }
    void writeFloat(float value);
    void writeDouble(double value);
    void writeString(const std::string& text);  // without a terminator
    void writeLengthAndString(const std::string& text);
    void writeLengthAndData(const char* bytes, unsigned length);

    // Numbers read as 0, and nothing moves, when too few bytes are left.
    char readChar() { return static_cast<char>(take(1)); }
    unsigned char readUChar() { return static_cast<unsigned char>(take(1)); }
    int16_t readShort() { return static_cast<int16_t>(take(2)); }
    uint16_t readUShort() { return static_cast<uint16_t>(take(2)); }
    int32_t readInt() { return static_cast<int32_t>(take(4)); }
    uint32_t readUInt() { return static_cast<uint32_t>(take(4)); }
    int64_t readLongLong() { return static_cast<int64_t>(take(8)); }
    uint64_t readULongLong() { return static_cast<uint64_t>(take(8)); }
    float readFloat();
    double readDouble();
    unsigned readData(char* destination, unsigned count);  // answers how many bytes there were
    CCBuffer* readData(unsigned count);                    // null unless all of them are there
    std::string readWholeData();                           // from the front, whatever was read before
    std::string readString(unsigned count);                // ends at the first zero byte
    std::string readLengthAndString() { return readString(readUInt()); }

private:
    void reserve(std::size_t size);
    void put(uint64_t number, unsigned bytes);
    uint64_t take(unsigned bytes);

    std::vector<char> block_;
    unsigned writer_ = 0;
    unsigned reader_ = 0;
    unsigned marked_ = 0;
    unsigned content_ = 0;
};
