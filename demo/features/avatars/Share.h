#pragma once

#include <cstdint>

// A guest drops in on the player's own room, once.
struct AvatarShare {
    static constexpr uint32_t kGuest = 20'003;

    float guestComesAfter = 20;  // seconds in the room
    bool guestHasCome = false;
    unsigned step = 0;  // that comes next in his visit; 0: he isn't on one
    int turn = 0;       // counts what calls that step off
};
