#pragma once

#include <cstdint>
#include <map>

struct NpcShare {
    struct Feelings {
        uint32_t love = 0, rewards = 0;
        bool invited = false;
    };
    std::map<uint32_t, Feelings> characters;  // by id
    uint32_t giftsToday = 0;
};
