#include "Classes/room/people/AvatarRules.h"

#include <algorithm>

#include "Classes/core/player/Surroundings.h"
#include "Classes/room/furniture/groundItem.h"

namespace AvatarRules {

WalkStyle walkStyle(int userId, bool isSelf, int characterSex) {
    constexpr WalkStyle kUsual{0.33f, "zouluzhengmian", "zoulubeimian"};
    constexpr int kRunner = 4;
    if (isSelf || userId == kHousekeeper) return kUsual;
    if (userId == kRunner) return {0.33f, "doubipao", "doubipaobeimian"};
    if (characterSex == 1) return {1, "npcnvzou", "npcnvzoubeimian"};
    if (characterSex == 0) return {1, "npcnanzou", "npcnanzoubeimian"};
    return kUsual;
}

Point tileAt(Point point) {
    const double dx = point.x - 330, dy = point.y - 712;
    // Adding 0 makes 0 of −0.
    auto whole = [](double along) { return static_cast<float>(std::trunc((along - 16) * -0.03125) + 0.); };
    return {whole(dy - dx * 0.5), whole(dy + dx * 0.5)};
}

static Point wholeWay(Point from, Point to) {
    return {std::trunc(to.x) - std::trunc(from.x), std::trunc(to.y) - std::trunc(from.y)};
}

bool isNextTo(Point tile, Point other) {
    const Point way = wholeWay(tile, other);
    return std::abs(way.x) <= 1 && std::abs(way.y) <= 1;
}

int direction(Point from, Point to) {
    static constexpr int directions[3][3] = {{7, 6, 5}, {8, 0, 4}, {1, 2, 3}};  // by x, then y
    if (!isNextTo(from, to)) return 0;
    const Point way = wholeWay(from, to);
    return directions[static_cast<int>(way.x) + 1][static_cast<int>(way.y) + 1];
}

int oppositeDirection(int direction) { return direction == 4 ? 8 : (direction + 4) % 8; }

static bool showsBack(int direction) { return direction >= 6; }

std::optional<Look> lookOf(int facing) {
    if (facing < 1 || facing > 2 * kKeepWalking) return std::nullopt;
    const bool restarts = facing <= kKeepWalking;
    const int direction = restarts ? facing : facing - kKeepWalking;
    return Look{showsBack(direction), direction <= 3 || direction == 6, restarts};
}

std::vector<int> facingsAlong(Point start, std::span<const Point> path) {
    std::vector<int> facings;
    int previous = 0;
    for (Point tile : path) {
        const int now = direction(start, tile);
        // One round of the walk movement lasts for two steps.
        const bool runsOn = facings.size() % 2 == 1 && showsBack(now) == showsBack(previous);
        facings.push_back(runsOn ? now + kKeepWalking : now);
        previous = now;
        start = tile;
    }
    return facings;
}

std::vector<Point> ringAround(Point tile) {
    constexpr float kAway[] = {-5, -4, -3, 3, 4, 5};
    std::vector<Point> ring;
    for (float x : kAway)
        for (float y : kAway) ring.push_back(tile + Point(x, y));
    return ring;
}

int seatCount(int interactionType, const std::vector<Point>& positions) {
    return static_cast<int>(positions.size()) / (interactionType == groundItem::kSit ? 2 : 1);
}

int firstFreeSeat(const std::vector<RoomUser>& users, int userId, int furnitureUid, int seats) {
    for (int seat = 1; seat <= seats; ++seat) {
        auto sitsThere = [&](const RoomUser& user) {
            return user.userId != userId && user.furnitureUid == furnitureUid && user.seat == seat;
        };
        if (std::ranges::none_of(users, sitsThere)) return seat;
    }
    return 0;
}

std::optional<SeatPlace> seatPlace(const std::vector<Point>& positions, int seat, int orientation, bool sitting) {
    constexpr float kMirrorMark = 100000, kMarkedAbove = 90000;
    if (seat < 1 || seat > seatCount(sitting ? groundItem::kSit : groundItem::kSleep, positions)) return std::nullopt;
    const bool back = sitting && orientation >= 2;
    Point offset = positions[sitting ? 2 * (seat - 1) + back : seat - 1];
    const bool marked = offset.x > kMarkedAbove, turned = orientation % 2 != 0;
    if (marked) offset.x -= kMirrorMark;
    if (turned) offset.x = -offset.x;
    return SeatPlace{offset, back, marked != turned};
}

}  // namespace AvatarRules
