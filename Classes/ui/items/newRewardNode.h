#pragma once

#include "engine/scene/Node.h"

// A row of a reward list: the item in a frame as precious as it is. A button tells more about it.
class newRewardNode : public Node {
public:
    static newRewardNode* create(int itemId, int count) { return make<newRewardNode>(itemId, count); }
    newRewardNode(int itemId, int count) : itemId_(itemId), count_(count) {}
    bool init() override;

    void BtnInfo(Node* sender);

private:
    int itemId_, count_;
};
