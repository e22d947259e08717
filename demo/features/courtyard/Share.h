#pragma once

#include <cstdint>
#include <map>
#include <set>

struct CourtyardShare {
    struct Seed {
        uint32_t kind, plantedAt;
    };
    std::map<uint32_t, Seed> seeds;            // by flower pot
    std::map<uint32_t, uint32_t> flowerSizes;  // by room
    std::set<uint32_t> flowersGiven;           // to whom, today
    uint32_t visited = 0;                      // whose courtyard the player is in
    uint32_t found = 0;                        // strangers' courtyards so far
};
