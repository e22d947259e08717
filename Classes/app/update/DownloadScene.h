#pragma once

#include "engine/scene/Layer.h"

class Scene;
class Sprite;

// The screen behind the logo: brings the game up to date while a cover is shown, then plays the opening film, which
// leads to the login.
//
// The scripts' module "Update" takes the screen first, and answers with the event "UPDATE_CHECK": with "1" there is no
// update this time.
class DownloadScene : public Layer {
public:
    static constexpr int kSceneTag = 1;

    static Scene* scene();
    static DownloadScene* create() { return make<DownloadScene>(); }

    void onEnter() override;
    void onExit() override;

    void startGame(Node* sender);  // its tag is the environment to log in to
    void checkUpdateFromLua(Object* skip);
    void checkHotUpdate();
    virtual void onHotUpdateCallback(int result, int value);
    void showVideoView();

private:
    bool init() override;
    void showServerMenu();
    void addZpExporer();
    void waitForDialog();

    bool started_ = false;
    bool testMode_ = false;
    Weak<Sprite> cover_;
};
