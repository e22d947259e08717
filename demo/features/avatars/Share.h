#pragma once

#include <cstdint>

// A guest drops in on the player's own room, once.
struct AvatarShare {
    static constexpr uint32_t kGuest = 20'003;

    float guestComesAfter = 20;  // seconds in the room
    bool guestHasCome = false;
    int visits = 0;  // counts the player's ways into a room
};
