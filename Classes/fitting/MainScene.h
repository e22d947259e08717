#pragma once

#include "engine/scene/Layer.h"

class Scene;

// The hub.
class MainScene : public Layer {
public:
    static constexpr int kSceneTag = 3, kTag = 106;

    static bool isFirstIn;
    static Scene* scene(int entry);
    static void BtnFriends(Node* sender);
    void ActivityrefreshBtn(bool highlighted);
};
