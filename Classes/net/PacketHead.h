#pragma once

#include <cstdint>

// What stands in front of every packet's body. It travels as it lies in memory: both sides are little-endian.
struct PacketHead {
    int32_t len = 20;  // with these 20 bytes
    int32_t seq = 1;   // a reply has that of its request
    int32_t cmd = 0;
    int32_t ret = 1;  // of a reply: 0, or what went wrong
    uint32_t checksum = 1;
};
static_assert(sizeof(PacketHead) == 20);
