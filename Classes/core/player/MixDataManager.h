#pragma once

#include "Classes/core/CSingleton.h"

// Left by one social screen for the next.
class MixDataManager : public CSingleton<MixDataManager> {
public:
    int profileAskedBy = 0;   // 1 the search by player id, 2 a name in the chat
    int friendsNeededBy = 0;  // 1 the tips of couples
};
