#pragma once

#include <string>
#include <vector>

// What the player tells those who look for a partner, and whom the player looks for. Scripts know the fields as the
// player's: see CoupleCard_script.cpp.
struct CoupleCard {
    std::string wish;
    int wishPause = 0;  // seconds until there may be another
    std::vector<int> labels, soughtLabels;
    int searchMode = 1;  // 1 by labels, 2 by account or nickname
};

CoupleCard& coupleCard();
