#pragma once

#include <array>
#include <cstdint>
#include <map>

struct MissionShare {
    using Mission = std::array<uint32_t, 3>;  // chapter, number, kind
    std::map<Mission, uint32_t> grades;       // the best: 1 failed, 2 or more passed, 3 or more can be swept
};
