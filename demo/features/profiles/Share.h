#pragma once

#include <cstdint>
#include <set>

struct ProfileShare {
    std::set<uint32_t> titles;  // that the player has earned
};
