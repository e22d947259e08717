#pragma once

#include <cstdint>
#include <set>

struct ProfileShare {
    std::set<uint32_t> titles{1};  // that the player has earned; 1 is to wear none
};
