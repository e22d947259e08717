#include "Classes/room/AStarPathFinder.h"

#include <algorithm>

#include "Classes/room/virtualHelloWorld.h"
#include "engine/base/Format.h"
#include "engine/base/Platform.h"

constexpr int kStraightCost = 10, kDiagonalCost = 14;

AStarPathFinder::AStarPathFinder(virtualHelloWorld* room, virtualPlayer* avatar, FloorMap::Passable passable)
    : floor_(*room, passable), room_(room), avatar_(avatar) {}

std::optional<AStarPathFinder::Path> AStarPathFinder::find(Point start, Point end) {
    auto whole = [](float number) { return static_cast<int64_t>(number); };
    logLine("寻路的初始位置和结束位置：(%d,%d),\t(%d,%d)", whole(start.x), whole(start.y), whole(end.x), whole(end.y));
    return search(start, end, true);
}

std::optional<AStarPathFinder::Path> AStarPathFinder_new::find(Point start, Point end, bool& alreadyThere,
                                                               bool skipsEndTest) {
    if (start == end) alreadyThere = true;
    return search(start, end, !skipsEndTest);
}

std::optional<AStarPathFinder::Path> AStarPathFinder::search(Point start, Point end, bool testsEnd) {
    if (start == end) {
        logLine("You're already there! :P");
        return std::nullopt;
    }
    if (testsEnd && !isWalkable(end)) {
        logLine("blocked! :P");
        return std::nullopt;
    }

    const int64_t began = platform().milliseconds();
    steps_.resize(static_cast<std::size_t>(floor_.getSize()) * floor_.getSize() + 1);
    ShortestPathStep& first = floor_.contains(start) ? steps_[floor_.indexOf(start)] : steps_.back();
    first = ShortestPathStep::inst(start);
    insertAndSort(first);

    std::optional<Path> path;
    std::vector<Point> candidates;
    while (!open_.empty()) {
        ShortestPathStep& current = *open_.back();
        open_.pop_back();
        current.InOpen = false;
        current.InClose = true;
        if (current.Position == end) {
            path = createPath(current);
            break;
        }
        getAroundsNode(current.Position, candidates);
        for (Point tile : candidates) {
            if (isInOpen(tile)) continue;
            ShortestPathStep& next = steps_[floor_.indexOf(tile)];
            next = {tile, getGValue(current, tile), getHValue(tile, end), &current};
            insertAndSort(next);
        }
    }

    logLine("a* time:%ld", platform().milliseconds() - began);
    if (!path) logLine("no way to there!");
    destroyLists();
    return path;
}

void AStarPathFinder::getAroundsNode(Point tile, std::vector<Point>& candidates) const {
    static constexpr Point kNeighbours[] = {{1, 0}, {-1, 0}, {0, -1}, {0, 1}, {1, -1}, {1, 1}, {-1, -1}, {-1, 1}};
    candidates.clear();
    for (Point way : kNeighbours)
        if (const Point next = tile + way; isWalkable(next) && !isInClosed(next)) candidates.push_back(next);
}

int AStarPathFinder::getGValue(const ShortestPathStep& from, Point tile) {
    const bool straight = tile.x == from.Position.x || tile.y == from.Position.y;
    return from.GScore + (straight ? kStraightCost : kDiagonalCost);
}

int AStarPathFinder::getHValue(Point tile, Point end) {
    const Point way = (end - tile) * kStraightCost;
    return static_cast<int>(std::hypot(way.x, way.y));
}

// Of equal ones the newest is taken first.
void AStarPathFinder::insertAndSort(ShortestPathStep& step) {
    auto total = [](const ShortestPathStep* of) { return of->GScore + of->HScore; };
    step.InOpen = true;
    open_.insert(std::ranges::upper_bound(open_, total(&step), std::greater(), total), &step);
}

AStarPathFinder::Path AStarPathFinder::createPath(const ShortestPathStep& last) const {
    Path path;
    for (const ShortestPathStep* step = &last; step->Parent; step = step->Parent)
        if (!room_ || room_->compareIsMovePath(avatar_, step->Position)) path.push_back(step->Position);
    std::ranges::reverse(path);
    return path;
}

void AStarPathFinder::destroyLists() {
    open_.clear();
    steps_.clear();
}
