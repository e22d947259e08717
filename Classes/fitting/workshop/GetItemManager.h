#pragma once

// What the player is on the way to get, while one screen leads to the next.
class GetItemManager {
public:
    static GetItemManager* getInstance();

    int itemId = 0;
    bool reopensWorkshop = false;  // back in the hub, for that item
    int swapValues[2] = {};        // the hub copies the first into the second then
    int shopKind = -1;
};
