#pragma once

#include "Classes/fitting/photo/ShareScene.h"
#include "Classes/ui/Ui.h"

// Takes photos of the scene below it. The scripts add it.
class homephotoShare : public Layer, public PhotoScreen {
public:
    static homephotoShare* create(int touchPriority) { return make<homephotoShare>(touchPriority); }
    explicit homephotoShare(int touchPriority);
    bool init() override;

    void SetPaizhaoMode(bool taking) override;
    void ScreenShoot();

private:
    void back();

    Ui controls_, backItem_, photoFrame_;
};
