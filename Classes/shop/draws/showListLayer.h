#pragma once

#include "engine/scene/Layer.h"

class showListLayer : public Layer {
public:
    static void createShowListLayer(int id);
};
