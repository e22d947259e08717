#pragma once

#include "engine/scene/Layer.h"

class SelectMissionLayer : public Layer {
public:
    static void resetRecordData();
    static void setSelectMissonLayerWithParameter(int gate, int mission, int type);
};
