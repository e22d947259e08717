#pragma once

#include <vector>

#include "engine/scene/Layer.h"

class strMyToolItem;
enum class ControlEvent : uint16_t;

enum MAKEUP_TYPE : int {
    MAKEUP_TYPE_MAKE = 0,
    MAKEUP_TYPE_ADVANCE = 1,
    MAKEUP_TYPE_COLOR = 2,
    MAKEUP_TYPE_RESOLVE = 3
};

// The clothes workshop.
class MakeUpCloth : public Layer {
public:
    static constexpr int kTag = 122;

    static MakeUpCloth* createMakeUpCloth();  // the open one, or a new one on the running scene
    static MakeUpCloth* getMakeUpCloth();     // the open one, or null
    static void ceateLayerWithIdAndType(int clothId, int type);
    static void judgeDressUpClothAfterChangeColor(int clothId);

    void initMakeUpLayerWithClothId(int clothId);
    void initAdvanceLayerWithClothId(int clothId);
    void initChangeColorWithClothId(int colorClothId);
    void ChangeFunctionState(int type);
    void BtnResolve(Node* sender, ControlEvent event);
    void produceSucceed(const std::vector<strMyToolItem>& results, MAKEUP_TYPE type);
};
