#pragma once

#include <cstdint>

#include "Classes/room/camera/PanZoomController.h"

// Drags and pinches a room, and hands short taps to it.
class EXZoomController : public PanZoomController {
public:
    static EXZoomController* controllerWithNode(Node* root);
    static int64_t msNow();

    Point boundPos(Point position) override;
    bool propertiesNodeExist() const;  // the target is a scene's root

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;
    void ccTouchesBegan(const std::vector<Ref<Touch>>& touches) override;
    void ccTouchesMoved(const std::vector<Ref<Touch>>& touches) override;
    void ccTouchesEnded(const std::vector<Ref<Touch>>& touches) override;
    void ccTouchesCancelled(const std::vector<Ref<Touch>>& touches) override;

private:
    Point shortenGlide(Point way) const override { return limitGlide(way); }
    void zoomEnded() override;
    bool press(const Touch* touch);
    bool lift(const Touch* touch);  // true: it was a tap

    int64_t touchDownTime_ = 0;
    std::vector<Ref<Touch>> activeTouches_;  // the first one first
};
