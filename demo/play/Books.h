#pragma once

#include <string>

struct PlayerState;

// What client and server disagree on, a line each: "gold: 120, on the server 100". It covers all that the client keeps
// of what the server knows: a row for each in Books.cpp. What some counters count is told with the next visit to the
// hub, so they matter only there. Client and server have to agree once nothing is under way any more.
std::string compareBooks(const PlayerState& server, bool inHub = false);
