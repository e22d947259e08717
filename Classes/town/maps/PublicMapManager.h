#pragma once

#include <string>
#include <vector>

#include "engine/base/Geometry.h"

// A place in the town where something is buried.
struct DigPoint {
    int id = 0;
    Point position;
    int type = 0;
    int reward = 0;
    std::vector<std::string> clues;
    std::string clue;  // the one that was given
};

class PublicMapManager {
public:
    static PublicMapManager* getInstance();
    static void destoryInstance();

    int currentPublicSceneMapID = 0;  // 0: on no town map
    int todayDigNumber = 0;           // digs left today
    Point nearDigPoint{-1, -1};       // next to the player's avatar

    int getTotleMapNumber() const;
    std::string getMapDes(int map) const;
    void cleanAllTodayDigPoint();
    const DigPoint* refreshTodayDigPoint(int map, int point, bool add, int clue);
    std::vector<DigPoint> getCurrentMapTodayDigPoint() const;
    const DigPoint* getMapDigPointInfo(int map, int point) const;
    bool checkIsNearDigPoint(Point tile);
    void checkDigDataFromServer();
};
