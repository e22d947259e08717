#pragma once

// What the player is on the way to get, while one screen leads to the next.
class GetItemManager {
public:
    static GetItemManager* getInstance();

    int itemId = 0;
    int shopKind = -1;
};
