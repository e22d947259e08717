#pragma once

#include <algorithm>

#include "Classes/core/player/MyTools.h"

// The player's copy of a piece that stands in a room, as the server has it. A piece in storage has no id of the server,
// so when this one is new here, any stored copy is it. Null when there is none.
inline FurnitureCopy* findOwn(const FurnitureCopy& placed) {
    auto& owned = me().bag.furniture;
    auto found = std::ranges::find(owned, placed.uid, &FurnitureCopy::uid);
    if (found == owned.end())
        found = std::ranges::find_if(
            owned, [&](const FurnitureCopy& piece) { return piece.room == 0 && piece.itemId == placed.itemId; });
    return found == owned.end() ? nullptr : &*found;
}
