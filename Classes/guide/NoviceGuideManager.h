#pragma once

class NoviceGuideManager {
public:
    static constexpr int kOverlayTag = 999;

    static NoviceGuideManager* getInstance();
    int getLocalModelCheckPoint(int checkPoint) const;
    int getLocalCheckPoint() const;
    double getSmallCheckPoint() const;

    bool saving = false;  // the server has yet to confirm the last step
};
