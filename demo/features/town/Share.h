#pragma once

#include <cstdint>

struct TownShare {
    uint32_t map = 0, copy = 0;  // where the player is; 0 nowhere
};
