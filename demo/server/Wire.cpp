#include "demo/server/Wire.h"

#include <numeric>
#include <stdexcept>
#include <utility>
#include <vector>

constexpr std::size_t kHead = 20, kLongestRequest = 32'767;

static void putWord(std::string& bytes, uint32_t word) {
    for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(word >> shift);
}

static uint32_t wordAt(const std::string& bytes, std::size_t place) {
    uint32_t word = 0;
    for (int i = 3; i >= 0; --i) word = word << 8 | static_cast<uint8_t>(bytes[place + i]);
    return word;
}

uint32_t Wire::checksum(const std::string& body) const {
    uint32_t sum = 0;
    for (char c : body) {
        uint32_t byte = static_cast<uint8_t>(c);
        uint32_t mixed = (((sum ^ byte) << 8) ^ checksumMask1) + sum;
        sum = (mixed ^ checksumMask2) + byte;
    }
    return sum;
}

// RC4, whose key stream runs on over four passes; the passes fold into one. The same call deciphers.
void Wire::cipher(std::string& body) const {
    uint8_t state[256];
    std::iota(state, state + 256, 0);
    for (unsigned i = 0, j = 0; i < 256; ++i) {
        j = (j + state[i] + static_cast<uint8_t>(key[i % key.size()])) & 255;
        std::swap(state[i], state[j]);
    }
    uint8_t i = 0, j = 0;
    for (int pass = 0; pass < 4; ++pass)
        for (char& c : body) {
            j = static_cast<uint8_t>(j + state[++i]);
            std::swap(state[i], state[j]);
            c = static_cast<char>(c ^ state[static_cast<uint8_t>(state[i] + state[j])]);
        }
}

std::string Wire::pack(const WirePacket& packet) const {
    std::string body = packet.body;
    if (hides(packet.cmd)) cipher(body);
    std::string bytes;
    putWord(bytes, static_cast<uint32_t>(kHead + body.size()));
    putWord(bytes, static_cast<uint32_t>(packet.seq));
    putWord(bytes, static_cast<uint32_t>(packet.cmd));
    putWord(bytes, static_cast<uint32_t>(packet.ret));
    putWord(bytes, hides(packet.cmd) ? checksum(body) : 0);
    return bytes + body;
}

std::optional<WirePacket> Wire::take(std::string& arrived) const {
    if (arrived.size() < kHead) return {};
    std::size_t length = wordAt(arrived, 0);
    if (length < kHead || length > kLongestRequest) throw std::runtime_error("a packet of impossible length");
    if (arrived.size() < length) return {};

    WirePacket packet{static_cast<int32_t>(wordAt(arrived, 4)), static_cast<int32_t>(wordAt(arrived, 8)),
                      static_cast<int32_t>(wordAt(arrived, 12)), arrived.substr(kHead, length - kHead)};
    uint32_t sum = wordAt(arrived, 16);
    arrived.erase(0, length);
    if (hides(packet.cmd)) {
        if (sum != checksum(packet.body)) throw std::runtime_error("a packet with a wrong checksum");
        cipher(packet.body);
    }
    return packet;
}
