#pragma once

#include <map>

#include "Classes/core/CSingleton.h"

// The grades of outfit scores, 1 and up, from "table/score.xml".
class itemScoreManager : public CSingleton<itemScoreManager> {
public:
    itemScoreManager() { readXML(); }
    void readXML();

    int getScoreByID(int section) const;     // the least score of a grade
    int getIDByScore(int num) const;         // the grade that begins at exactly this score, or 0
    int getScoreBySection(int score) const;  // the grade of a score; 0 below the first
    bool isEqualScore(int section, int score) const { return getScoreBySection(score) == section; }

private:
    std::map<int, int> minimums_;
};
