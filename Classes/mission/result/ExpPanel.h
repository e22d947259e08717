#pragma once

#include <vector>

class Ui;

// The way of the level bar through one level.
struct ExpSegment {
    int level = 0;
    int span = 0;            // the experience that passes this level
    float from = 0, to = 0;  // percent
    bool levelsUp = false;
    bool operator==(const ExpSegment&) const = default;
};

// `spans`: of each level from 1 on. None when the last level was passed before.
std::vector<ExpSegment> expSegments(const std::vector<int>& spans, int before, int after);

// The panel that slides in at the bottom of a result: experience and gold won, and the level bar as it grows.
void showEXP(const Ui& parent, int totalExp, int expGained, int goldGained);
