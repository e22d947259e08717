#pragma once

#include "engine/scene/Application.h"

// The game as the platform starts, pauses and resumes it.
class GameApplication : public Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationFocusLost() override;
    void applicationFocusGained() override;

private:
    bool scriptsReady_ = false;
};
