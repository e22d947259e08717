#include <gtest/gtest.h>

#include "Classes/core/player/Surroundings.h"
#include "Classes/room/RoomGrid.h"
#include "Classes/room/people/AvatarRules.h"
#include "Classes/room/people/RewardBubbles.h"

namespace {

using namespace AvatarRules;

TEST(AvatarRules, EverybodyWalksInAStyle) {
    struct Case {
        int userId;
        bool self;
        int sex;
        float time;
        std::string front;
    };
    const Case cases[] = {
        {4, true, 0, 0.33f, "zouluzhengmian"},  {4, false, 0, 0.33f, "doubipao"},
        {1, false, 1, 0.33f, "zouluzhengmian"}, {7, false, 1, 1, "npcnvzou"},
        {7, false, 0, 1, "npcnanzou"},          {20001, false, -1, 0.33f, "zouluzhengmian"},
    };
    for (const auto& c : cases) {
        const WalkStyle style = walkStyle(c.userId, c.self, c.sex);
        EXPECT_EQ(style.front, c.front) << c.userId;
        EXPECT_EQ(style.stepTime, c.time) << c.userId;
    }
}

TEST(AvatarRules, ATileLiesAboveItsCentre) {
    for (Point tile : {Point(0, 0), Point(3, 1), Point(17, 35), Point(9999, 9999)}) {
        EXPECT_EQ(tileAt(grid::pointOfTile(tile) + Point(0, 16)), tile);
        EXPECT_EQ(tileAt(grid::pointOfTile(tile)), tile + Point(1, 1));
    }
}

TEST(AvatarRules, NeighboursFaceEachOther) {
    const Point here(4, 3);
    const Point ways[] = {{1, -1}, {1, 0}, {1, 1}, {0, 1}, {-1, 1}, {-1, 0}, {-1, -1}, {0, -1}};
    for (int code = 1; code <= 8; ++code) {
        EXPECT_EQ(direction(here, here + ways[code - 1]), code);
        EXPECT_EQ(direction(here + ways[code - 1], here), oppositeDirection(code));
    }
    EXPECT_EQ(direction(here, here), 0);
    EXPECT_EQ(direction(here, {6, 3}), 0);
    EXPECT_EQ(oppositeDirection(0), 4);
}

TEST(AvatarRules, TheWalkMovementStartsAgainEveryOtherStepAndWithTheOtherView) {
    const std::vector<Point> straight{{1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}};
    EXPECT_EQ(facingsAlong({0, 0}, straight), (std::vector{2, 10, 2, 10, 2}));
    const std::vector<Point> turning{{6, 5}, {6, 4}, {5, 3}, {4, 3}};
    EXPECT_EQ(facingsAlong({5, 5}, turning), (std::vector{2, 8, 7, 14}));

    std::string looks;
    for (int facing = 0; facing <= 17; ++facing) {
        const auto look = lookOf(facing);
        looks += !look ? '.' : look->back ? "bB"[look->mirrored] : "fF"[look->mirrored];
        EXPECT_EQ(look && look->restartsWalk, facing >= 1 && facing <= 8);
    }
    EXPECT_EQ(looks, ".FFFffBbbFFFffBbb.");
}

TEST(AvatarRules, TheFirstSeatThatNobodyElseHasIsFree) {
    auto on = [](int userId, int furniture, int seat) {
        return RoomUser{.userId = userId, .furnitureUid = furniture, .seat = seat};
    };
    EXPECT_EQ(firstFreeSeat({on(5, 7, 1), on(6, 8, 1)}, 5, 7, 2), 1);
    EXPECT_EQ(firstFreeSeat({on(6, 7, 1), on(9, 7, 99)}, 5, 7, 2), 2);
    EXPECT_EQ(firstFreeSeat({on(6, 7, 1), on(9, 7, 2)}, 5, 7, 2), 0);
    EXPECT_EQ(firstFreeSeat({}, 5, 7, 0), 0);
}

TEST(AvatarRules, ASeatTurnsWithItsFurniture) {
    const std::vector<Point> positions{{100040, -20}, {5, 6}, {-30, 10}, {100007, 8}, {1, 1}};
    struct Case {
        int seat, orientation;
        bool sitting;
        Point offset;
        bool back, mirrored;
    };
    const Case cases[] = {
        {1, 0, true, {40, -20}, false, true},  {1, 1, true, {-40, -20}, false, false},
        {1, 2, true, {5, 6}, true, false},     {1, 3, true, {-5, 6}, true, true},
        {2, 0, true, {-30, 10}, false, false}, {2, 3, true, {-7, 8}, true, false},
        {2, 2, false, {5, 6}, false, false},   {5, 3, false, {-1, 1}, false, true},
    };
    for (const auto& c : cases) {
        const auto place = seatPlace(positions, c.seat, c.orientation, c.sitting);
        ASSERT_TRUE(place);
        EXPECT_EQ(std::tuple(place->offset, place->back, place->mirrored), std::tuple(c.offset, c.back, c.mirrored))
            << "seat " << c.seat << ", turned " << c.orientation;
    }
    for (int seat : {0, -1, 3, 1 << 30}) EXPECT_FALSE(seatPlace(positions, seat, 0, true)) << seat;
    EXPECT_FALSE(seatPlace(positions, 6, 0, false));
}

TEST(RewardBubbles, LandApartWhereThereIsRoom) {
    const Rect area(-200, -300, 400, 150);
    for (int round = 0; round < 50; ++round) {
        RewardBubbles::Ground ground(area);
        const Point first = ground.pickLanding(), second = ground.pickLanding();
        EXPECT_TRUE(area.contains(first) && area.contains(second));
        EXPECT_GT(first.distance(second), 60);
    }
    RewardBubbles::Ground tight({0, 0, 1, 1});
    EXPECT_EQ(tight.pickLanding(), tight.pickLanding());
}

}  // namespace
