#pragma once

// What the player is on the way to get, while one screen leads to the next.
class GetItemManager {
public:
    static GetItemManager* getInstance();

    int mode = 0;  // where the player came from; 0 again when the daily tasks or the choice of missions close
    int itemId = 0;
    bool reopensWorkshop = false;  // back in the hub, for that item
    int swapValues[2] = {};        // the hub copies the first into the second then
    int shopKind = -1;
};
