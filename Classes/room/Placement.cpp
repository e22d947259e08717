#include "Classes/room/Placement.h"

#include <algorithm>

namespace placement {

Verdict judgeFloorTile(Point tile, Piece piece, std::span<const Occupant> others, int roomSize) {
    auto takenBy = [&](auto fits) {
        return std::ranges::any_of(
            others, [&](const Occupant& other) { return other.footprint.contains(tile) && fits(other); });
    };
    if (!grid::isInside(tile, roomSize)) return Verdict::Refused;
    if (piece.desk) {
        const bool shared = takenBy([](const Occupant& other) { return other.type == kDecoration; });
        return piece.desk->contains(tile) && !shared ? Verdict::OnDesk : Verdict::Refused;
    }
    return takenBy([](const Occupant&) { return true; }) ? Verdict::Refused : Verdict::Free;
}

bool isWallTileFree(Point tile, std::span<const WallFootprint> others, int roomSize) {
    const auto length = static_cast<float>(roomSize);
    return tile.x >= -length && tile.x < length && tile.y >= 0 && tile.y < grid::kWallRows &&
           std::ranges::none_of(others, [tile](const WallFootprint& other) { return other.contains(tile); });
}

}  // namespace placement
