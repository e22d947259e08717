#pragma once

#include <span>

#include "Classes/room/RoomGrid.h"

// Where furniture may stand, tile by tile.
namespace placement {

enum ItemType { kOrdinary = 0, kDesk = 1, kDecoration = 2 };
enum class Verdict { Free, OnDesk, Refused };

// Something else in the layer of the piece that is being placed, and not on that.
struct Occupant {
    Footprint footprint;
    int type = kOrdinary;
};

struct Piece {
    int type = kOrdinary;
    const Footprint* desk = nullptr;  // the one under a decoration's front tile
};

Verdict judgeFloorTile(Point tile, Piece piece, std::span<const Occupant> others, int roomSize);
bool isWallTileFree(Point tile, std::span<const WallFootprint> others, int roomSize);

}  // namespace placement
