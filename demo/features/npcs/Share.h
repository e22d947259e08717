#pragma once

#include <cstdint>
#include <map>
#include <set>

struct PlayerState;

struct NpcShare {
    std::map<uint32_t, uint32_t> love;  // by character
    std::set<uint32_t> invited;
    uint32_t giftsGiven = 0;  // today
};

// By character: those whom the player knows.
std::map<uint32_t, uint32_t> loveOfNeighbours(const PlayerState& player);
uint32_t neighboursGiftsLeft(const PlayerState& player);
