#pragma once

#include "Classes/avatar/figure/heroShowLayer.h"

// One suit on a board of its own: the figure that wears it, its pieces, and how many of them the player owns. The
// caller adds it to a parent.
class suitsShowLayer : public heroShowLayer {
public:
    static suitsShowLayer* create(int suitId);  // null when there is no such suit
    explicit suitsShowLayer(int suitId);
    using heroShowLayer::init;
    bool init() override;
    void BtnBack();

    // This figure doesn't answer touches.
    bool ccTouchBegan(Touch*) override { return true; }
    void ccTouchMoved(Touch*) override {}
    void ccTouchEnded(Touch*) override {}

private:
    void addBoard();

    int suitId;
};
