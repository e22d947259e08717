#pragma once

#include "engine/base/Geometry.h"

// The isometric grid of all rooms. Tiles are diamonds of 64 × 32; (0, 0) is the back corner, x runs to the lower right
// and y to the lower left. Points are in the space of the room's layers.
namespace grid {

constexpr float kCornerX = 330;  // where the walls meet
constexpr int kWallRows = 8;

int roomSize();  // tiles along one side of the room being shown
constexpr Point tile(int x, int y) { return {static_cast<float>(x), static_cast<float>(y)}; }

constexpr bool isInside(Point tile, int size) {
    const auto end = static_cast<float>(size);
    return tile.x >= 0 && tile.y >= 0 && tile.x < end && tile.y < end;
}

constexpr Point pointOfTile(Point tile) { return {(tile.x - tile.y) * 32 + kCornerX, 696 - (tile.x + tile.y) * 16}; }
// Not kept inside the room. Rounds towards zero: what is less than a whole tile behind a wall reads as 0.
Point tileAt(Point point);
// Of something that was put on pointOfTile(); exact behind the walls too.
inline Point tileUnder(Point position) { return tileAt(position + Point(0, 16)); }

// Wall tiles are 32 × 32. y is the row from the floor up; x counts from the corner outwards, 0, 1 … on the right wall
// and −1, −2 … on the left one. `width` is that of the item, as it is drawn.
Point pointOfWallTile(Point tile, float width);
Point wallTileAt(Point point, float width);

}  // namespace grid

// The floor tiles that something covers: `tile` is the front one, the others lie behind it.
struct Footprint {
    Point tile, size;

    constexpr Point backCorner() const { return tile - size + Point(1, 1); }
    constexpr bool contains(Point other) const {
        return other.x <= tile.x && other.y <= tile.y && other.x >= backCorner().x && other.y >= backCorner().y;
    }
};

// The wall tiles that something covers: from `tile` upwards and away from the corner.
struct WallFootprint {
    Point tile, size;

    constexpr bool isOnRightWall() const { return tile.x >= 0; }
    constexpr Point at(float outwards, float upwards) const {
        return tile + Point(isOnRightWall() ? outwards : -outwards, upwards);
    }
    constexpr bool contains(Point other) const {
        const float outwards = isOnRightWall() ? other.x - tile.x : tile.x - other.x, upwards = other.y - tile.y;
        return outwards >= 0 && outwards < size.x && upwards >= 0 && upwards < size.y;
    }
};
