#pragma once

// The game as the platform sees it. The platform calls these; the game derives from it.
class Application {
public:
    virtual ~Application() = default;

    virtual bool applicationDidFinishLaunching() = 0;  // once, when the drawing surface is ready
    virtual void applicationDidEnterBackground() {}
    virtual void applicationWillEnterForeground() {}
    virtual void applicationFocusLost() {}
    virtual void applicationFocusGained() {}
};
