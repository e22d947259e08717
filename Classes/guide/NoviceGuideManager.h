#pragma once

#include "Classes/core/Whereabouts.h"

class Node;

class NoviceGuideManager {
public:
    static constexpr int kOverlayTag = kGuideOverlayTag;

    static NoviceGuideManager* getInstance();
    int getLocalModelCheckPoint(int checkPoint) const;
    int getLocalCheckPoint() const;
    double getSmallCheckPoint() const;
    void showUnlockTip(Node* button);  // draws the eye to it

    bool saving = false;  // the server has yet to confirm the last step
};
