/*
 * Checks which floor tiles furniture blocks and which way the path finders take between two tiles.
 * floorWith() builds a square floor from a list of footprints, and the finders get such a floor
 * when they are made. The expected paths are exact, tile by tile, so a change in how equally short
 * ways are ranked fails here even if the new way is just as good.
 */
#include <gtest/gtest.h>

#include "Classes/room/AStarPathFinder.h"
#include "Classes/room/RoomGrid.h"

namespace {

using Path = AStarPathFinder::Path;

FloorMap floorWith(int size, const std::vector<Footprint>& pieces) {
    FloorMap floor(size);
    for (const auto& piece : pieces) floor.block(piece);
    return floor;
}

TEST(FloorMap, APieceBlocksTheTilesBehindItsFrontCorner) {
    // A footprint is its front corner and its size, and it extends towards lower coordinates: {5,
    // 5} with size {2, 2} covers 4 to 5 both ways. The second piece lies partly outside, and only
    // its tile (0, 17) counts.
    const FloorMap floor = floorWith(18, {{{5, 5}, {2, 2}}, {{0, 18}, {2, 2}}});
    Path blocked;
    for (float x = 0; x < 18; ++x)
        for (float y = 0; y < 18; ++y)
            if (!floor.isWalkable({x, y})) blocked.emplace_back(x, y);
    EXPECT_EQ(blocked, (Path{{0, 17}, {4, 4}, {4, 5}, {5, 4}, {5, 5}}));
    for (Point outside : Path{{18, 0}, {0, 18}, {-1, 3}, {3, -1}}) EXPECT_FALSE(floor.isWalkable(outside));
}

TEST(FloorMap, FindsAFreeTile) {
    EXPECT_EQ(FloorMap(18).freeTileNearCentre(), Point(9, 9));
    EXPECT_EQ(floorWith(18, {{{9, 9}, {1, 1}}}).freeTileNearCentre(), Point(9, 10));
    // The piece covers 9 to 17 both ways, so (9, 9) and (9, 10) are both taken.
    EXPECT_EQ(floorWith(18, {{{17, 17}, {9, 9}}}).freeTileNearCentre(), Point(9, 8));
    // Only one tile is left free, which makes the random choice predictable.
    EXPECT_EQ(floorWith(3, {{{2, 2}, {3, 2}}, {{1, 0}, {2, 1}}}).randomFreeTile(), Point(2, 0));

    const FloorMap full = floorWith(4, {{{3, 3}, {4, 4}}});
    // A full floor still gives (0, 0), although that tile is blocked too.
    EXPECT_EQ(full.freeTileNearCentre(), Point(0, 0));
    EXPECT_EQ(full.randomFreeTile(), Point(0, 0));
}

TEST(PathFinder, FindsTheWayThatEveryClientFinds) {
    struct Case {
        const char* what;
        std::vector<Footprint> pieces;
        Point start, end;
        std::optional<Path> path;
    };
    // Blocks (0, 1), (1, 1) and (1, 0), the three neighbours of the corner (0, 0).
    const std::vector<Footprint> fence{{{1, 1}, {2, 1}}, {{1, 0}, {1, 1}}};
    // A path leaves out the start and includes the end. The start may be blocked or just past the
    // edge, but the end may not.
    const Case cases[] = {
        {"diagonal", {}, {0, 0}, {3, 3}, Path{{1, 1}, {2, 2}, {3, 3}}},
        {"straight", {}, {0, 0}, {2, 0}, Path{{1, 0}, {2, 0}}},
        {"ties", {}, {0, 0}, {5, 2}, Path{{1, 0}, {2, 1}, {3, 1}, {4, 2}, {5, 2}}},
        {"between two corners", {{{1, 0}, {1, 1}}, {{0, 1}, {1, 1}}}, {0, 0}, {1, 1}, Path{{1, 1}}},
        {"round a wall", {{{1, 1}, {1, 2}}}, {0, 0}, {2, 0}, Path{{0, 1}, {1, 2}, {2, 1}, {2, 0}}},
        {"off a piece", {{{4, 4}, {1, 1}}}, {4, 4}, {4, 5}, Path{{4, 5}}},
        {"in from the edge", {}, {10, 3}, {8, 3}, Path{{9, 3}, {8, 3}}},
        {"from far outside", {}, {9999, 9999}, {1, 1}, std::nullopt},
        {"there already", {}, {2, 2}, {2, 2}, std::nullopt},
        {"to the outside", {}, {2, 2}, {10, 2}, std::nullopt},
        {"onto a piece", fence, {5, 5}, {1, 1}, std::nullopt},
        {"fenced in", fence, {5, 5}, {0, 0}, std::nullopt},
    };
    for (const auto& c : cases) {
        AStarPathFinder finder(floorWith(10, c.pieces));
        EXPECT_EQ(finder.find(c.start, c.end), c.path) << c.what;
        // A second search must not be affected by what the first one left behind.
        EXPECT_EQ(finder.find(c.start, c.end), c.path) << c.what << ", again";
    }
}

TEST(PathFinder, TheStoryTellsBeingThereFromFindingNoWay) {
    AStarPathFinder_new finder(floorWith(10, {{{3, 3}, {1, 1}}}));
    bool there = false;
    EXPECT_FALSE(finder.find({0, 0}, {3, 3}, there, false));
    EXPECT_EQ(finder.find({0, 0}, {1, 1}, there, true), (Path{{1, 1}}));
    EXPECT_FALSE(there);
    // No path comes back here either, so only the flag tells this from a blocked end.
    EXPECT_FALSE(finder.find({1, 1}, {1, 1}, there, false));
    EXPECT_TRUE(there);
}

}  // namespace
