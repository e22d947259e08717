#pragma once

// Left by one social screen for the next.
class MixDataManager {
public:
    static MixDataManager* getInstance() {
        static MixDataManager instance;
        return &instance;
    }

    int profileAskedBy = 0;   // 1 the search by player id, 2 a name in the chat
    int friendsNeededBy = 0;  // 1 the tips of couples
};
