#pragma once

#include "Classes/core/CSingleton.h"

// Brings the game up to date over whatever scene is showing. Then the opening film leads back to the login.
class versionManager : public Object, public CSingleton<versionManager> {
public:
    void checkHotUpdate();
    virtual void onHotUpdateCallback(int result, int value);
    void showVideoView();
};
