#pragma once

#include <optional>
#include <vector>

#include "Classes/room/FloorMap.h"

class virtualPlayer;

// A tile that a search has reached.
struct ShortestPathStep {
    static ShortestPathStep inst(Point tile) { return {.Position = tile}; }

    Point Position;
    int GScore = 0;  // the cost from the start
    int HScore = 0;  // an estimate of the rest
    const ShortestPathStep* Parent = nullptr;
    bool InOpen = false, InClose = false;
};

// Finds the way over a room's floor, to all eight neighbours and also between two corners. A tile keeps the first way
// by which it was reached. Every client must find the same path, as the server only passes on targets: the order of
// the neighbours and of equal scores matters.
//
//   auto path = AStarPathFinder(room, avatar).find(start, end);
class AStarPathFinder {
public:
    using Path = std::vector<Point>;  // without the start; it stops short of the furniture that the avatar heads for

    AStarPathFinder(virtualHelloWorld* room, virtualPlayer* avatar, FloorMap::Passable passable = {});
    explicit AStarPathFinder(FloorMap floor) : floor_(std::move(floor)) {}
    virtual ~AStarPathFinder() = default;

    // Nothing when the avatar is there already, the end is blocked, or no way leads there.
    std::optional<Path> find(Point start, Point end);
    bool isWalkable(Point tile) const { return floor_.isWalkable(tile); }

protected:
    std::optional<Path> search(Point start, Point end, bool testsEnd);

private:
    void getAroundsNode(Point tile, std::vector<Point>& candidates) const;
    static int getGValue(const ShortestPathStep& from, Point tile);
    static int getHValue(Point tile, Point end);
    void insertAndSort(ShortestPathStep& step);
    bool isInOpen(Point tile) const { return steps_[floor_.indexOf(tile)].InOpen; }
    bool isInClosed(Point tile) const { return steps_[floor_.indexOf(tile)].InClose; }
    Path createPath(const ShortestPathStep& last) const;
    void destroyLists();

    FloorMap floor_;
    virtualHelloWorld* room_ = nullptr;
    virtualPlayer* avatar_ = nullptr;
    std::vector<ShortestPathStep> steps_;  // one for each tile, and one for a start outside the floor
    std::vector<ShortestPathStep*> open_;  // the best one last
};

// The story's, which must tell being there from finding no way.
class AStarPathFinder_new : public AStarPathFinder {
public:
    using AStarPathFinder::AStarPathFinder;

    std::optional<Path> find(Point start, Point end) { return search(start, end, true); }
    std::optional<Path> find(Point start, Point end, bool& alreadyThere, bool skipsEndTest);
};
using ShortestPathStep_new = ShortestPathStep;
