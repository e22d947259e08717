#pragma once

#include "engine/scene/Layer.h"

// The root of the story world.
class ZoomControllerLayer : public Layer {
public:
    static void enterMissionRoom(int mode, bool flag);
    void cameraStopFollowTargetNPC();
};
