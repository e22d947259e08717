#pragma once

#include <cstdint>
#include <map>
#include <set>

struct NpcShare {
    std::map<uint32_t, uint32_t> love;  // by character
    std::set<uint32_t> invited;
    uint32_t giftsGiven = 0;
};
