#pragma once

// The player's daily tasks.
class popupDailyMission {
public:
    static void refreshRedPoint();  // asks the server how far they are
};
