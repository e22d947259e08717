#pragma once

// What is at stake while a request waits for its answer. When that is lost, the server has to tell how things stand:
// after Belongings by a new login, which leads to the hub; all else is among what the client asks on each new line
// (CatchUp).
enum class Stake {
    Nothing,     // it may be repeated
    Answer,      // it may, but until the answer the player is on the way: out of a place, or into the game
    Gold,        // it may, and may bring a little gold
    Once,        // a second one would count, or come in the way: a flower, a new friend, or a line of chat
    WayIn,       // it leads into a place that others share: the player is on one such way at a time
    Belongings,  // it pays or gives
};
