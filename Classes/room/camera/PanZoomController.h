#pragma once

#include "Classes/core/Property.h"
#include "Classes/room/camera/PanRules.h"
#include "engine/scene/Action.h"
#include "engine/scene/Layer.h"

// Moves and scales the root of a room scene, whose child it is, and keeps it within bounds: what EXZoomController and
// the story's ZoomController share. Points are in the root's own space unless they are called positions.
class PanZoomController : public Layer {
    PROPERTY(float, ZoomInLimit)  // the largest scale
    PROPERTY(float, ZoomOutLimit)
    PROPERTY(bool, RecentreWhilePinching)
    PROPERTY(Rect, WindowRect)

public:
    bool initWithNode(Node* target);

    virtual void setBoundingRect(const Rect& bounds) { bounds_ = bounds; }
    Rect getBoundingRect() const { return bounds_; }
    float getOptimalZoomOutLimit() const;  // at which the bounds just fill the window
    virtual Point boundPos(Point position) = 0;
    virtual void updatePosition(Point position);

    void enableWithTouchPriority(int /*priority*/, bool /*swallows*/) { setTouchEnabled(true); }
    void disable() { setTouchEnabled(false); }
    int getTouchOrder() const override { return 0; }  // after the room's buttons and furniture, wherever it is drawn

    void centerOnPoint(Point point, float damping = 1);
    void centerOnPoint(Point point, float duration, float rate);
    void zoomOnPoint(Point point, float duration, float scale);
    void zoomInOnPoint(Point point, float duration) { zoomOnPoint(point, duration, getZoomInLimit()); }
    void zoomOutOnPoint(Point point, float duration) { zoomOnPoint(point, duration, getZoomOutLimit()); }
    void handleDoubleTapAt(Point point);

    void recordScrollPoint(const Touch* touch) { track_.record(touch->getLocation()); }
    void updateTime(float seconds) { track_.advance(seconds); }
    Point getHistoricSpeed() const { return track_.getSpeed(); }
    void beginScroll(Point point);
    void moveScroll(Point point);
    void endScroll(Point point);  // glides on after a swipe

    // View points of two fingers.
    void beginZoom(Point a, Point b);
    void moveZoom(Point a, Point b);

protected:
    friend class EXZoomControllerScale;

    virtual Point shortenGlide(Point way) const { return way; }
    virtual void zoomEnded() {}
    bool isTargetRunning() const { return target_ && target_->isRunning(); }
    PanRange getRange() const;
    void widenBounds() { bounds_.size = {2588, 11648}; }
    void stopScroll();  // without a glide
    void passTapToRoom(Touch* touch);

    Weak<Node> target_;
    Weak<Touch> finger_;  // where only one counts

private:
    void stopGlide();
    Point positionCentring(Point point, float damping) const;

    Rect bounds_;
    SwipeTrack track_;
    Point grabPoint_;
    float pinchStartDistance_ = 0, pinchStartScale_ = 1;
    Ref<Action> flingAction_;
};

// Zooms to a scale while it brings a point to the middle of the window.
class EXZoomControllerScale : public ScaleTo {
public:
    EXZoomControllerScale(float duration, float scale, PanZoomController* controller, Point point)
        : ScaleTo(duration, scale, scale), controller_(controller), point_(point) {}
    void update(float t) override;

private:
    Ref<PanZoomController> controller_;
    Point point_;
};
