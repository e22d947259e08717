#pragma once

#include <string>
#include <vector>

#include "Classes/core/Property.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

// One side of one bout of a duel.
struct roundOne {
    int baseScore = 0;
    int finalScore = 0;
    std::vector<int> skillIds;
    std::vector<int> skillStates;
    std::vector<int> shown;
};

// Somebody to challenge.
class _strCompetitor : public Object {
public:
    std::string nick;
    int userid = 0, sex = 0, collection = 0, score = 0, vip = 0, title = 0;
    Point pos{9999, 9999};
    bool isShowwing = false;
    std::vector<int> clothUid, clothId, clothState;
    std::vector<int> sub_clothUid, sub_clothId, sub_clothState;  // worn for the season's subject
    std::vector<int> skillid, quality, level, equipPos, unlockTime;
};

// The arena's season, its opponents and the player's standing.
class searchEmenyDat {
    PROPERTY(int, Season_id)
    PROPERTY(int, Subject_id)
    PROPERTY(int, Rank)
    PROPERTY(int, Pvp_times)  // challenges left
    PROPERTY(int, Score)
    PROPERTY(int, Continue_win)
    PROPERTY(int, Pve_times_total)
    PROPERTY(int, Collection)
    PROPERTY(int, ChallengeTime)  // challenges on the current subject
    PROPERTY(int, ChallengeEmenyId)
    PROPERTY(bool, ChallengeSuccess)

public:
    static searchEmenyDat* getInstance();
    static void destoryInstance();

    void addPvp_times(int count) { setPvp_times(getPvp_times() + count); }
    void recordScore();  // remembers the standing before a duel
    void showSearchEmenyLayer();
    void cleanEmenyMap();
    void addEmenyInfo(const _strCompetitor& competitor);
    void searchEmenyCallBack();
    void saveSubjectClothes(const std::vector<int>& clothes);
    std::vector<int> getSubjectClothes() const;
    void setMaxScoreClothInfo(int score, const std::vector<int>& clothes);
    void getSelfSeasonRank();
};
