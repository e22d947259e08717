#pragma once

#include <deque>
#include <string>

#include "engine/scene/Layer.h"

class Scene;

// What stands behind the scripts' login: the picture, the button that enters the game or creates a role, and the
// hand-over of the account that the scripts logged in.
class LoginScene : public Layer {
public:
    static constexpr int kSceneTag = 2, kTag = 100;

    static Scene* scene();  // shows it, unless it is there
    static LoginScene* getLoginScene();

    void showMainLayer();
    void showCreateRoleLayer();
    void setRandomName(const std::string& name, bool last);
    void connectToGameServer();
};
