#include "Classes/net/CCBuffer.h"

#include <algorithm>
#include <bit>
#include <cstring>

CCBuffer::CCBuffer(unsigned size) : block_(std::max(size, 1u)) {}

CCBuffer::CCBuffer(const char* bytes, unsigned length) : CCBuffer(length) { writeData(bytes, length); }

CCBuffer* CCBuffer::copy() const { return empty() ? nullptr : new CCBuffer(data(), content_); }

void CCBuffer::reserve(std::size_t size) {
    std::size_t capacity = block_.size();
    while (capacity < size) capacity *= 2;
    block_.resize(capacity);
}

void CCBuffer::skipData(unsigned count) { reader_ += std::min(count, getReadableSize()); }

void CCBuffer::clear() {
    reset();
    std::fill(block_.begin(), block_.end(), 0);
}

void CCBuffer::moveLeft(unsigned count) {
    if (empty() || count == 0) return;
    if (count >= content_) return clear();
    auto end = block_.begin() + content_;
    std::fill(std::copy(block_.begin() + count, end, block_.begin()), end, 0);
    for (unsigned* index : {&writer_, &reader_, &marked_, &content_}) *index -= std::min(*index, count);
}

void CCBuffer::moveRight(unsigned count) {
    if (empty()) return;
    reserve(std::size_t{std::max(content_, writer_)} + count);
    std::copy_backward(block_.begin(), block_.begin() + content_, block_.begin() + content_ + count);
    std::fill_n(block_.begin(), count, 0);
    for (unsigned* index : {&writer_, &reader_, &marked_, &content_}) *index += count;
}

void CCBuffer::writeData(const char* bytes, unsigned length) {
    if (length == 0) return;
    reserve(std::size_t{writer_} + length);
    std::memcpy(&block_[writer_], bytes, length);
    writer_ += length;
    content_ = std::max(content_, writer_);
}

void CCBuffer::put(uint64_t number, unsigned bytes) {
    char block[8];
    for (unsigned i = 0; i < bytes; ++i) block[i] = static_cast<char>(number >> 8 * (bytes - 1 - i));
    writeData(block, bytes);
}

uint64_t CCBuffer::take(unsigned bytes) {
    uint64_t number = 0;
    if (getReadableSize() < bytes) return number;
    for (unsigned i = 0; i < bytes; ++i) number = number << 8 | static_cast<unsigned char>(block_[reader_++]);
    return number;
}

void CCBuffer::writeFloat(float value) { put(std::bit_cast<uint32_t>(value), 4); }
void CCBuffer::writeDouble(double value) { put(std::bit_cast<uint64_t>(value), 8); }
float CCBuffer::readFloat() { return std::bit_cast<float>(readUInt()); }
double CCBuffer::readDouble() { return std::bit_cast<double>(readULongLong()); }

void CCBuffer::writeString(const std::string& text) { writeData(text.data(), static_cast<unsigned>(text.size())); }

void CCBuffer::writeLengthAndString(const std::string& text) {
    writeLengthAndData(text.data(), static_cast<unsigned>(text.size()));
}

void CCBuffer::writeLengthAndData(const char* bytes, unsigned length) {
    writeUInt(length);
    writeData(bytes, length);
}

unsigned CCBuffer::readData(char* destination, unsigned count) {
    count = std::min(count, getReadableSize());
    if (count) std::memcpy(destination, &block_[reader_], count);
    reader_ += count;
    return count;
}

CCBuffer* CCBuffer::readData(unsigned count) {
    if (!isReadable(count)) return nullptr;
    auto* result = create(&block_[reader_], count);
    reader_ += count;
    return result;
}

std::string CCBuffer::readWholeData() {
    reader_ = content_;
    return {data(), content_};
}

std::string CCBuffer::readString(unsigned count) {
    std::string text(std::min(count, getReadableSize()), '\0');
    readData(text.data(), static_cast<unsigned>(text.size()));
    return text.c_str();
}
