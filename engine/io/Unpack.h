#pragma once

#include <cstdint>
#include <span>

// Unpacks a zlib stream at once. False when it is damaged or has another size than the room for it.
bool unpack(std::span<const uint8_t> packed, std::span<uint8_t> to);
