#pragma once

#include <cstdint>
#include <string>
#include <vector>

// The player's card for those who look for a partner. Who the partner is stands in the common data.
struct CoupleShare {
    std::string wish;
    uint32_t wishedAt = 0;
    std::vector<uint32_t> labels;
};
