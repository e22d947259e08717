#include "Classes/app/transfer/Stream.h"

#include <algorithm>
#include <cstring>
#include <limits>
#include <new>

#include "engine/script/Binder.h"

std::size_t Stream::lenght() const { return write_ >= read_ ? write_ - read_ : area_.size() - read_ + write_; }

bool Stream::resize(std::size_t count) {
    std::size_t more = std::max({count, area_.size() / 2, std::size_t{1}});
    if (more > std::numeric_limits<uint32_t>::max() - area_.size()) return false;
    try {
        std::vector<uint8_t> larger(area_.size() + more);
        std::string held = readBuffer(lenght());
        std::copy(held.begin(), held.end(), larger.begin());
        area_ = std::move(larger);
        read_ = 0;
        write_ = held.size();
        return true;
    } catch (const std::bad_alloc&) {
        return false;
    }
}

bool Stream::write(std::string_view bytes) {
    std::size_t free = area_.size() - lenght();
    if (free <= bytes.size() && !resize(bytes.size() - free + 1)) return false;
    std::size_t first = std::min(bytes.size(), area_.size() - write_);
    std::copy_n(bytes.begin(), first, area_.begin() + static_cast<std::ptrdiff_t>(write_));
    std::copy(bytes.begin() + first, bytes.end(), area_.begin());
    write_ = (write_ + bytes.size()) % area_.size();
    return true;
}

uint8_t Stream::readByte() {
    std::string byte = readBuffer(1);
    return byte.empty() ? 0 : static_cast<uint8_t>(byte[0]);
}

uint32_t Stream::readInt32() {
    uint32_t number = 0;
    for (char byte : readBuffer(4)) number = number << 8 | static_cast<uint8_t>(byte);
    return number;
}

std::string Stream::readBuffer(std::size_t count) {
    if (count == 0 || lenght() < count) return {};
    std::string bytes;
    bytes.reserve(count);
    std::size_t first = std::min(count, area_.size() - read_);
    bytes.append(reinterpret_cast<const char*>(&area_[read_]), first);
    bytes.append(reinterpret_cast<const char*>(area_.data()), count - first);
    read_ = (read_ + count) % area_.size();
    return bytes;
}

void Stream::reset() { read_ = write_ = 0; }

void Packet::write(uint32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) bytes_ += static_cast<char>(number >> shift);
}

bool Packet::read(uint32_t& number) {
    number = 0;
    uint8_t bytes[4];
    if (!read(bytes, sizeof bytes)) return false;
    for (uint8_t byte : bytes) number = number << 8 | byte;
    return true;
}

bool Packet::read(void* destination, std::size_t count) {
    if (!destination || bytes_.size() - position_ < count) return false;
    std::memcpy(destination, bytes_.data() + position_, count);
    position_ += count;
    return true;
}

void Packet::clear() {
    bytes_.clear();
    position_ = 0;
}

BIND(manual) {
    module.type<Stream>("Stream", base<Object>)
        .method<&Stream::lenght>("lenght")
        .method<&Stream::resize>("resize")
        .method<&Stream::reset>("reset")
        .method<[](Stream& stream, std::string_view bytes, unsigned count) {
            return stream.write(bytes.substr(0, count));
        }>("write")
        .method<&Stream::readByte>("readByte")
        .method<&Stream::readInt32>("readInt32")
        // The first text was once filled with the bytes; they are the second result now, no more than it was long.
        .method<[](Stream& stream, std::string_view place, unsigned count) {
            std::string bytes = stream.readBuffer(std::min<std::size_t>(count, place.size()));
            return std::tuple(static_cast<int>(bytes.size()), bytes);
        }>("readBuffer");
}
