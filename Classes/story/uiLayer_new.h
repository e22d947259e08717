#pragma once

#include "engine/scene/Layer.h"

// The controls over the story's world.
class uiLayer_new : public Layer {
public:
    void setTargetBtn(float seconds);  // places or hides the button that leads to the task
};
