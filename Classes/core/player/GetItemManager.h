#pragma once

#include "Classes/core/CSingleton.h"

// What the player is on the way to get, while one screen leads to the next.
class GetItemManager : public CSingleton<GetItemManager> {
public:
    enum Mode { kNowhere = 0, kFromMission = 1, kFromCoupleProfile = 2 };

    int mode = kNowhere;  // again when the daily tasks or the choice of missions close
    int itemId = 0, savedItemId = 0;
    int sex = -1, savedSex = -1;  // of that cloth, else the player's: shops begin with it
    struct {
        int gate = -1, mission = -1, type = -1;
    } returnMission;               // which the story opens in kFromMission
    bool reopensWorkshop = false;  // back in the hub, for that item
    int swapValues[2] = {};        // the hub copies the first into the second then
};
