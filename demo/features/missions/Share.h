#pragma once

#include <cstdint>

struct PlayerState;

// The player has played this main mission with that grade: 1 failed, 2 passed with one star … 6 with five. For named
// players and tests; missions are passed in their order.
void playMission(PlayerState& player, uint32_t chapter, uint32_t number, uint32_t grade);
