#pragma once

#include "engine/scene/Layer.h"

class Scene;

// The scene in which updates are fetched.
class DownloadScene : public Layer {
public:
    static constexpr int kSceneTag = 1;

    static Scene* scene();
};
