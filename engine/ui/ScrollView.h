#pragma once

#include <vector>

#include "engine/scene/Layer.h"

class ScrollView;

class ScrollViewDelegate {
public:
    virtual ~ScrollViewDelegate() = default;
    virtual void scrollViewDidScroll(ScrollView* /*view*/) {}
    virtual void scrollViewDidZoom(ScrollView* /*view*/) {}
    virtual void scrollViewDidStop(ScrollView* /*view*/) {}
};

// A window onto a larger container. Takes touches only inside its rectangle; a drag cancels the tap under way.
class ScrollView : public Layer {
public:
    enum class Direction { Horizontal, Vertical, Both };

    static ScrollView* create(Size viewSize, Node* container = nullptr);
    explicit ScrollView(Size viewSize, Node* container = nullptr);

    void setScrollDelegate(ScrollViewDelegate* delegate);
    Node* getContainer() const { return container_; }
    void setContainer(Node* container);
    Size getViewSize() const { return viewSize_; }
    virtual void setViewSize(Size size);
    Direction getDirection() const { return direction_; }
    void setDirection(Direction direction) { direction_ = direction; }
    void setBounceable(bool bounces) { bounces_ = bounces; }
    void setClipsToBounds(bool clips) { clips_ = clips; }

    Point getContentOffset() const;
    void setContentOffset(Point offset, bool animated = false);
    Point minContainerOffset() const;  // the far end: view size − content size
    Point maxContainerOffset() const { return {}; }
    Size getScrollContentSize() const;
    void setScrollContentSize(Size size);
    // Scrolling comes to rest on multiples of a step; 0 is free.
    void setMoveStepX(float step) { stepX_ = step; }
    void setMoveStepY(float step) { stepY_ = step; }
    void onScrollEnd(const Method<Point>& handler) { scrollEnd_ = handler; }
    bool isDragging() const { return dragging_; }

    // A thumb that shows the place, on a track or alone; hidden while nothing moves if so wished.
    void setScrollBar(Node* track, class NineSlice* thumb, float width = 10, Point offset = {}, bool hidesWhenIdle = true);

    Rect getViewRect() const;  // in world space
    void visit(Renderer& renderer, const DrawState& parent) override;
    void update(float seconds) override;
    void onEnter() override;
    void onExit() override;
    // Added nodes go into the container.
    using Layer::addChild;
    void addChild(Node* child, int z, int tag) override;

    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

protected:
    virtual void offsetChanged() {}
    virtual void tapped(Touch* /*touch*/) {}
    virtual void pressed(Touch* /*touch*/) {}
    virtual void released() {}

private:
    struct Bar;
    Size viewSize_;
    Ref<Node> container_;
    ScrollViewDelegate* delegate_ = nullptr;
    Weak<Object> delegateObject_;
    Direction direction_ = Direction::Both;
    Method<Point> scrollEnd_;
    std::unique_ptr<Bar> bar_;
    Point velocity_, target_;
    float stepX_ = 0, stepY_ = 0;
    bool bounces_ = true, clips_ = true, dragging_ = false, settling_ = false;
    int finger_ = -1;
};
