#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

struct RoomUser;

// The movements of the small figure's two armatures. In its file, eating, watering, dusting, joy, victory and defeat
// end, and all others loop: somebody is idle, seated or digging only as long as that movement plays.
namespace movement {

constexpr const char* kIdle = "huxi";
constexpr const char* kIdleBack = "huxibeimian";
constexpr const char* kJumpOnSeat = "tiaoqilaizuoxia";
constexpr const char* kSeated = "zuoxiazhengmian";
constexpr const char* kSeatedBack = "zuoxiabeimian";
constexpr const char* kLie = "shuijiao";
constexpr const char* kBathe = "xizao";
constexpr const char* kWater = "jiaoshui";
constexpr const char* kDust = "cahui";
constexpr const char* kEat = "chidongxi";
constexpr const char* kHappy = "gaoxing";
constexpr const char* kHighFive = "jizhang";
constexpr const char* kVictory = "shengli";
constexpr const char* kDefeat = "shibai";
constexpr const char* kDig = "wabao";

}  // namespace movement

// How avatars walk, turn and find their seats.
namespace AvatarRules {

// ---- Who is who. Companions live in homes, townspeople wander; from kFirstUser on, ids belong to accounts.
constexpr int kHousekeeper = 1, kLastCompanion = 200, kFirstUser = 1000;
constexpr bool isCompanion(int userId) { return userId >= kHousekeeper && userId <= kLastCompanion; }
constexpr bool isTownsperson(int userId) { return userId > kLastCompanion && userId < kFirstUser; }

struct WalkStyle {
    float stepTime;  // seconds for one tile
    const char* front;
    const char* back;
};
WalkStyle walkStyle(int userId, bool isSelf, int characterSex);  // sex −1: no character

// ---- Tiles and directions
// The tile whose centre lies 16 below the point. Unlike furniture, avatars round towards the back corner.
Point tileAt(Point point);

// Towards a neighbouring tile, clockwise on the screen: 1 right, 3 down, 5 left, 7 up. 0 for every other tile.
int direction(Point from, Point to);
int oppositeDirection(int direction);
bool isNextTo(Point tile, Point other);  // or the same

// A facing is a direction, or one with kKeepWalking added: the walk movement then runs on.
constexpr int kKeepWalking = 8;
struct Look {
    bool back, mirrored, restartsWalk;
};
std::optional<Look> lookOf(int facing);
std::vector<int> facingsAlong(Point start, std::span<const Point> path);  // one for each step

// The 36 tiles that are three to five away on both axes.
std::vector<Point> ringAround(Point tile);

// ---- Seats, counted from 1. Furniture to sit on has two positions for each: seen from the front and from the back.
int seatCount(int interactionType, const std::vector<Point>& positions);
// 0 when others have taken them all.
int firstFreeSeat(const std::vector<RoomUser>& users, int userId, int furnitureUid, int seats);

struct SeatPlace {
    Point offset;  // of the armature, from the furniture's position
    bool back, mirrored;
};
// Nothing when there is no such seat.
std::optional<SeatPlace> seatPlace(const std::vector<Point>& positions, int seat, int orientation, bool sitting);

}  // namespace AvatarRules
