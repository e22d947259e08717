#include "Classes/app/GameApplication.h"

bool GameApplication::applicationDidFinishLaunching() {
    scriptsReady_ = true;
    return true;
}
void GameApplication::applicationDidEnterBackground() {}
void GameApplication::applicationWillEnterForeground() {}
void GameApplication::applicationFocusLost() {}
void GameApplication::applicationFocusGained() {}
