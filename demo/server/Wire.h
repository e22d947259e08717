#pragma once

#include <cstdint>
#include <optional>
#include <string>

// One message on the wire. The body is in clear here.
struct WirePacket {
    int32_t seq = 0;
    int32_t cmd = 0;
    int32_t ret = 0;
    std::string body;
};

// Frames, enciphers and checks packets, written from the protocol alone: it shares no code with the client, so that a
// mistake of either shows.
//
// A packet is five little-endian words (length with these 20 bytes, sequence, command, result, checksum) and the body.
// Bodies of the online servers' commands travel enciphered, unless there is no key.
class Wire {
public:
    std::string key;
    uint32_t checksumMask1 = 0, checksumMask2 = 0;

    std::string pack(const WirePacket& packet) const;
    // Takes the first whole packet out of what has arrived; none when it isn't complete. Throws std::runtime_error when
    // this can't be a packet: nothing that follows can be read then.
    std::optional<WirePacket> take(std::string& arrived) const;

    uint32_t checksum(const std::string& body) const;

private:
    bool hides(int32_t cmd) const { return !key.empty() && static_cast<uint32_t>(cmd) >= 1000 && cmd != 1041; }
    void cipher(std::string& body) const;
};
