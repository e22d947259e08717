#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Renderer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"

static unsigned arrivals = 0;

Node::Node() = default;

Node::~Node() {
    if (parent_) {  // deleted outright
        retain();
        parent_->removeChild(this);
    }
    for (auto& child : children_) child->parent_ = nullptr;
}

void Node::setPosition(Point position) {
    position_ = position;
    transformDirty_ = true;
}

void Node::setScale(float x, float y) {
    scaleX_ = x;
    scaleY_ = y;
    transformDirty_ = true;
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    transformDirty_ = true;
}

void Node::setAnchor(Point anchor) {
    anchor_ = anchor;
    transformDirty_ = true;
}

void Node::setIgnoresAnchorForPosition(bool ignores) {
    ignoresAnchor_ = ignores;
    transformDirty_ = true;
}

void Node::setContentSize(Size size) {
    contentSize_ = size;
    transformDirty_ = true;
}

void Node::setContentBox(const Rect& box) {
    contentCorner_ = box.origin;
    setContentSize(box.size);
}

bool Node::isShown() const {
    if (!running_) return false;
    for (const Node* node = this; node; node = node->parent_)
        if (!node->isVisible()) return false;
    return true;
}

void Node::setOpacity(int opacity) { tint_.a = static_cast<uint8_t>(std::clamp(opacity, 0, 255)); }

void Node::setZOrder(int z) {
    zOrder_ = z;
    arrival_ = ++arrivals;
    if (parent_) parent_->sorted_ = false;
}

bool Node::isDrawnBefore(const Node& sibling) const {
    return zOrder_ != sibling.zOrder_ ? zOrder_ < sibling.zOrder_ : arrival_ < sibling.arrival_;
}

void Node::sortChildren() const {
    if (sorted_) return;
    std::sort(children_.begin(), children_.end(),
              [](const Ref<Node>& a, const Ref<Node>& b) { return a->isDrawnBefore(*b); });
    sorted_ = true;
}

const std::vector<Ref<Node>>& Node::getChildren() const {
    sortChildren();
    return children_;
}

void Node::addChild(Node* child) {
    if (child) addChild(child, child->zOrder_, child->tag_);
}

void Node::addChild(Node* child, int z) {
    if (child) addChild(child, z, child->tag_);
}

void Node::addChild(Node* child, int z, int tag) {
    if (!child) return;
    for (const Node* node = this; node; node = node->parent_)
        if (node == child) return;
    if (child->parent_ == this) {
        child->tag_ = tag;
        child->setZOrder(z);
        return;
    }
    Ref<Node> keep = child;
    if (child->parent_) child->removeFromParent(false);
    child->tag_ = tag;
    child->parent_ = this;
    children_.emplace_back(child);
    child->setZOrder(z);
    if (running_) child->onEnter();
    if (child->parent_ == this) childChanged(child, true);
}

Node* Node::getChildByTag(int tag) const {
    // Without sorting: somebody may be walking over the children.
    Node* first = nullptr;
    for (const auto& child : children_) {
        if (child->tag_ != tag) continue;
        if (sorted_) return child;
        if (!first || child->isDrawnBefore(*first)) first = child;
    }
    return first;
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->removeChild(this, cleanup);
}

void Node::detach(Node* child, bool cleanup) {
    KeepAlive alive(this);  // the child's exit may remove its parent
    Ref<Node> keep = child;
    childChanged(child, false);
    if (child->parent_ == this && child->running_) child->onExit();
    if (child->parent_ == this && cleanup) child->cleanup();
    if (child->parent_ != this) return;  // one of these has removed it already
    child->parent_ = nullptr;
    auto place = std::find_if(children_.begin(), children_.end(), [&](const auto& c) { return c.get() == child; });
    if (place != children_.end()) children_.erase(place);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->parent_ == this) detach(child, cleanup);
}

void Node::removeChildByTag(int tag, bool cleanup) { removeChild(getChildByTag(tag), cleanup); }

void Node::removeAllChildren(bool cleanup) {
    KeepAlive alive(this);
    auto all = getChildren();
    for (auto& child : all) removeChild(child, cleanup);
}

void Node::onEnter() {
    running_ = true;
    left_ = false;
    director().getScheduler().resume(this);
    ActionManager::get().setPaused(this, false);
    auto all = getChildren();
    for (auto& child : all)  // an entering child may take others away, and this node as well
        if (running_ && child->parent_ == this && !child->running_) child->onEnter();
}

void Node::onExit() {
    director().getScheduler().pause(this);
    ActionManager::get().setPaused(this, true);
    running_ = false;
    left_ = true;
    auto all = getChildren();
    for (auto& child : all)
        if (child->parent_ == this && child->running_) child->onExit();
}

void Node::cleanup() {
    stopAllActions();
    unscheduleAll();
    auto all = getChildren();
    for (auto& child : all) child->cleanup();
}

void Node::scheduleUpdate(int priority) { director().getScheduler().scheduleUpdate(this, priority, !running_); }
void Node::unscheduleUpdate() { director().getScheduler().unscheduleUpdate(this); }

void Node::schedule(const Method<float>& timer, float interval, int repeat, float delay) {
    director().getScheduler().schedule(timer, interval, repeat, delay, !running_, this);
}

void Node::scheduleOnce(const Method<float>& timer, float delay) { schedule(timer, 0, 0, delay); }
void Node::unschedule(const Method<float>& timer) { director().getScheduler().unschedule(timer); }
void Node::unscheduleAll() { director().getScheduler().unscheduleAll(this); }

Action* Node::runAction(Action* action) {
    if (action) ActionManager::get().add(action, this);
    return action;
}

void Node::stopAction(Action* action) { ActionManager::get().remove(action); }
void Node::stopActionByTag(int tag) { ActionManager::get().removeByTag(tag, this); }
void Node::stopAllActions() { ActionManager::get().removeAll(this); }
Action* Node::getActionByTag(int tag) const { return ActionManager::get().getByTag(tag, this); }
int Node::getNumberOfRunningActions() const { return ActionManager::get().count(this); }

Transform Node::getNodeToParentTransform() const {
    if (!transformDirty_) return transform_;
    Point anchor = getAnchorInPoints();
    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
        float radians = -rotation_ * static_cast<float>(M_PI / 180);
        cosine = std::cos(radians);
        sine = std::sin(radians);
    }
    Transform t{cosine * scaleX_, sine * scaleX_, -sine * scaleY_, cosine * scaleY_, 0, 0};
    Point corner = position_ - t.apply(contentCorner_ + anchor);
    if (ignoresAnchor_) corner += anchor;
    t.tx = corner.x;
    t.ty = corner.y;
    transform_ = t;
    transformDirty_ = false;
    return t;
}

Transform Node::getNodeToWorldTransform() const {
    Transform t = getNodeToParentTransform();
    for (const Node* node = parent_; node; node = node->parent_) t = t * node->getNodeToParentTransform();
    return t;
}

Point Node::toNode(Point world) const { return getNodeToWorldTransform().inverse().apply(world); }
Point Node::toWorld(Point local) const { return getNodeToWorldTransform().apply(local); }
Point Node::toNode(const Touch* touch) const { return toNode(touch->getLocation()); }
Point Node::toNodeFromAnchor(const Touch* touch) const { return toNode(touch) - getAnchorInPoints(); }
Rect Node::getBoundingBox() const { return getNodeToParentTransform().apply(getContentBox()); }
Rect Node::getWorldBoundingBox() const { return getNodeToWorldTransform().apply(getContentBox()); }
bool Node::contains(const Touch* touch) const { return getContentBox().contains(toNode(touch)); }

void Node::draw(Renderer&, const DrawState&) {}

void Node::visit(Renderer& renderer, const DrawState& parent) {
    if (!visible_) return;
    DrawState state = parent;
    state.transform = getNodeToParentTransform() * parent.transform;
    if (children_.empty()) {
        stampDrawOrder(state);
        draw(renderer, state);
        return;
    }
    sortChildren();
    DrawState below = state;
    if (cascading_) below.tint = tintOver(state.tint);
    std::size_t i = 0;
    for (; i < children_.size() && children_[i]->zOrder_ < 0; ++i) children_[i]->visit(renderer, below);
    stampDrawOrder(state);
    draw(renderer, state);
    for (; i < children_.size(); ++i) children_[i]->visit(renderer, below);
}

void Node::stampDrawOrder(const DrawState& state) {
    if (!state.toScreen) return;
    drawOrder_ = director().getSceneOrder();
    drawnFrame_ = director().getFrameNumber();
}

void Node::renewDrawOrders() {
    if (!visible_) return;
    auto child = getChildren().begin();
    for (; child != children_.end() && (*child)->zOrder_ < 0; ++child) (*child)->renewDrawOrders();
    stampDrawOrder(DrawState());
    for (; child != children_.end(); ++child) (*child)->renewDrawOrders();
}

int Node::getDrawOrder() const { return drawnFrame_ == director().getFrameNumber() ? drawOrder_ : 0; }

Node* descendant(const Node* root, std::initializer_list<int> tags) {
    const Node* node = root;
    for (int tag : tags) {
        if (!node) return nullptr;
        node = node->getChildByTag(tag);
    }
    return const_cast<Node*>(node);
}
