#pragma once

#include <cstdint>

#include "demo/server/People.h"

struct TownShare {
    uint32_t map = 0, copy = 0;  // where the player is; 0 nowhere
    uint32_t visit = 0;          // counts the player's comings and goings
    Standings present;           // who is there
    bool lively = true;          // the others walk and talk
};
