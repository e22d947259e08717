#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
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

// What the duels of some days are about.
struct _strSubject : Object {
    std::string name, describe;
};

// The arena's season, its opponents and the player's standing.
class searchEmenyDat : public Object, public CSingleton<searchEmenyDat> {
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
    PROPERTY(int, RecordScore)  // these three as they were before the last duel
    PROPERTY(int, RecordRank)
    PROPERTY(int, RecordChallengeTime)

public:
    searchEmenyDat();
    ~searchEmenyDat() override { cleanEmenyMap(); }

    void addPvp_times(int count) { setPvp_times(getPvp_times() + count); }
    const _strSubject* getSubjectInfo() const;  // the current one, or null
    void enterAreanRoom();
    void recordScore();
    void showSearchEmenyLayer();
    void initAreanRoomInfo();  // describes the arena's room, and has it built

    // Whom the last search found.
    void addEmenyInfo(const _strCompetitor& competitor);
    static void copyEmenyInfo(_strCompetitor& to, const _strCompetitor& from);  // lists grow by those of the other
    _strCompetitor* getEmenyInfoByTarn(int userId) const;                       // null when there is none
    void cleanEmenyMap();                                                       // they leave the arena's room too
    void searchEmenyCallBack();

    // What the player wears in the duel under way.
    void saveSubjectClothes(const std::vector<int>& clothes) { subjectClothes_ = clothes; }
    std::vector<int> getSubjectClothes() const { return subjectClothes_; }
    void resetSubjectClothes() { subjectClothes_.clear(); }

    // The best outfit for each subject, kept on the device.
    int getSubjectHighScore(int subjectId) const;
    int getMaxScore() const { return getSubjectHighScore(getSubject_id()); }
    std::vector<int> getMaxScoreClothIdVec();
    void setMaxScoreClothInfo(int score, const std::vector<int>& clothIds);  // unless it scored less than the best

private:
    std::map<int, Ref<_strCompetitor>> competitors_;
    std::vector<int> subjectClothes_;
};
