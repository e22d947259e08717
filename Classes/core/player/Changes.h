#pragma once

#include "Classes/core/Events.h"

// Whoever changes what the player has tells it here: items, gold, diamonds, stamina, level, VIP level, the counters
// that the server keeps, friends, titles, what the neighbours feel; and also what is known of other people. The event
// comes at the start of a frame, once for all that has changed by then, and never while a finger is down: a tap would
// be lost with the row that it is on. So it keeps a screen up to date by itself:
//
//   listen(this, kPlayerChanged, [this] { refresh(); });
//
// The engine's notification centre tells the same under the name "ALL_MONEY_CHANGED".
inline constexpr const char* kPlayerChanged = "PLAYER_CHANGED";
void playerChanged();
