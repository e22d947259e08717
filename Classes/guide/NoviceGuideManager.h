#pragma once

#include "Classes/core/Whereabouts.h"

class Node;

class NoviceGuideManager {
public:
    static constexpr int kOverlayTag = kGuideOverlayTag;

    static NoviceGuideManager* getInstance();
    int getLocalModelCheckPoint(int checkPoint) const;
    void setModelCheckPoint(int checkPoint);  // done
    int getLocalCheckPoint() const;
    double getSmallCheckPoint() const;
    void createLayer(double step, float radius, float x, float y, bool hideHand);
    void resetGuidePostion(Node* target, float delay);
    void getFreeClothesFromClothesMake();
    void showUnlockTip(Node* button);  // draws the eye to it

    bool saving = false;  // the server has yet to confirm the last step
};
