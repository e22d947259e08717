#pragma once

#include <vector>

#include "engine/scene/Layer.h"

enum BubbleType { BubbleType_Node = 0, BubbleType_Cloth = 1, BubbleType_Furn = 2, BubbleType_NPC = 4 };
enum BubbleCost { BubbleCost_None = -1, BubbleCost_gold = 0, BubbleCost_Diamond = 1, BubbleCost_Max = 2 };

// The capsule machines' screen.
class ButtleGum : public Layer {
public:
    void setLayerType(int kind, int cost);
};

class Gashapon {
public:
    static Gashapon* getInstance();
    static void destoryInstance();

    std::vector<int> getGashaponsCommdata() const;
    bool haveFreeRed() const;
    void addButtleGumLayer();
    ButtleGum* getButtleGumLayer() const;
    void addRewardVec(const std::vector<int>& itemIds, const std::vector<int>& counts);
};
