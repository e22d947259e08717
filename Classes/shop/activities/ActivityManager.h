#pragma once

class ActivityManager {
public:
    static ActivityManager* getInstance();
    bool updateActivityRed();  // whether something waits
};
