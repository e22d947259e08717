#pragma once

#include <cstdint>
#include <vector>

struct ArenaShare {
    struct Skill {
        uint32_t id, quality, level, slot;
    };
    std::vector<Skill> skills;
    uint32_t score = 250, duelsLeft = 0, duelsWonInARow = 0, subject = 1, duelsOnSubject = 0;
};
