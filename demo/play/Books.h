#pragma once

#include <string>

struct PlayerState;

// What client and server disagree on, a line each: "gold: 120, on the server 100". It covers what the player owns,
// wears, has put up, planted and learned, the day's attempts, friends, and where the player is. What the client hasn't
// asked for yet isn't compared. Only once nothing is under way any more do they have to agree.
std::string compareBooks(const PlayerState& server);
