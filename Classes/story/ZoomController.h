#pragma once

#include "Classes/room/camera/PanZoomController.h"

class ZoomControllerLayer;

// Drags the story's world with one finger, and hands taps to its room. Its range is fixed when the bounds are set; a
// position outside of it becomes the middle.
class ZoomController : public PanZoomController {
public:
    static ZoomController* controllerWithNode(ZoomControllerLayer* root);

    void setBoundingRect(const Rect& bounds) override;
    Point boundPos(Point position) override;
    void updatePosition(Point position) override;
    void updatePos(float seconds);

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch*) override { finger_ = nullptr; }

private:
    PanRange range_;
    Point touchStart_;
};
