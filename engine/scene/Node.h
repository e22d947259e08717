#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Method.h"
#include "engine/base/Object.h"
#include "engine/base/Scheduler.h"

class Action;
class Renderer;
class Shader;
class Touch;
struct DrawState;

// A place in the scene tree. Lengths in design units, origin at the bottom left, angles in degrees clockwise.
//
// Position, scale and rotation are about the anchor, a fraction of the content size. Children are drawn by their z
// order, those below 0 before the node itself, equal ones in the order in which they came.
class Node : public Object {
public:
    static constexpr int kNoTag = -1;

    static Node* create() { return make<Node>(); }
    Node();
    ~Node() override;

    // --- Place and shape
    Point getPosition() const { return position_; }
    void setPosition(Point position);
    void setPosition(float x, float y) { setPosition(Point(x, y)); }
    float getPositionX() const { return position_.x; }
    float getPositionY() const { return position_.y; }
    void setPositionX(float x) { setPosition(x, position_.y); }
    void setPositionY(float y) { setPosition(position_.x, y); }

    virtual float getScale() const { return scaleX_; }
    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);  // negative ones mirror
    void setScaleX(float x) { setScale(x, scaleY_); }
    void setScaleY(float y) { setScale(scaleX_, y); }
    float getRotation() const { return rotation_; }
    void setRotation(float degrees);

    Point getAnchor() const { return anchor_; }
    void setAnchor(Point anchor);  // may lie outside 0…1
    void setAnchor(float x, float y) { setAnchor(Point(x, y)); }
    Point getAnchorInPoints() const { return {anchor_.x * contentSize_.width, anchor_.y * contentSize_.height}; }
    // The position then means the bottom-left corner. On for layers.
    bool ignoresAnchorForPosition() const { return ignoresAnchor_; }
    void setIgnoresAnchorForPosition(bool ignores);

    Size getContentSize() const { return contentSize_; }
    virtual void setContentSize(Size size);
    // The content in the node's own space. It begins at (0, 0), except for figures, whose space begins at their feet.
    Rect getContentBox() const { return {contentCorner_, contentSize_}; }

    // --- Look
    virtual bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    bool isShown() const;  // on stage, with no hidden ancestor
    int getOpacity() const { return tint_.a; }
    virtual void setOpacity(int opacity);  // cut to 0…255
    Color3 getColor() const { return tint_.rgb(); }
    virtual void setColor(Color3 color) { tint_ = Color4(color, tint_.a); }
    // On: opacity and colour also apply to the children.
    bool isCascading() const { return cascading_; }
    void setCascading(bool cascading) { cascading_ = cascading; }
    // A shader of its own for this node (sprites, batches, nine-slices and skeletons obey; others ignore it).
    Shader* getShader() const { return shader_; }
    void setShader(Shader* shader) { shader_ = shader; }

    // --- Tree
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    // For people: tours, tests and messages know it by this. Most nodes have none.
    const std::string& getNodeName() const { return nodeName_; }
    void setNodeName(std::string name) { nodeName_ = std::move(name); }
    int getZOrder() const { return zOrder_; }
    void setZOrder(int z);  // also puts it after its equals
    Node* getParent() const { return parent_; }
    // In drawing order. The list may change while you walk it: take a copy when the loop adds or removes.
    const std::vector<Ref<Node>>& getChildren() const;
    int getChildrenCount() const { return static_cast<int>(children_.size()); }

    // A child of another parent moves over with its actions; one that is here already takes the new z order and tag.
    void addChild(Node* child);  // with the z order and tag that it has
    void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, int tag);
    Node* getChildByTag(int tag) const;  // the first of the direct children, or null

    // With cleanup, actions and timers end, below it as well; without, they survive the move to another parent (hold a
    // Ref meanwhile). Removing what isn't there does nothing.
    void removeFromParent(bool cleanup = true);
    virtual void removeChild(Node* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);

    bool isRunning() const { return running_; }  // on stage: inside the running scene
    bool hasLeftStage() const { return left_; }  // it was there, and is not now
    virtual void onEnter();                      // overrides call the base first: it enters the children
    virtual void onExit();
    virtual void cleanup();  // ends actions and timers, below it as well

    // --- Time. Off stage everything stands still; what is set up in init() begins on entry. See Scheduler for the
    // rules.
    void scheduleUpdate(int priority = 0);
    void unscheduleUpdate();
    void schedule(const Method<float>& timer, float interval = 0, int repeat = Scheduler::kForever, float delay = 0);
    void scheduleOnce(const Method<float>& timer, float delay);
    void unschedule(const Method<float>& timer);
    void unscheduleAll();  // the per-frame update too

    Action* runAction(Action* action);
    void stopAction(Action* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    Action* getActionByTag(int tag) const;
    int getNumberOfRunningActions() const;

    // --- Spaces
    Transform getNodeToParentTransform() const;
    Transform getNodeToWorldTransform() const;
    Point toNode(Point world) const;  // world → this node's space, origin at its bottom-left corner
    Point toWorld(Point local) const;
    Point toNode(const Touch* touch) const;
    Point toNodeFromAnchor(const Touch* touch) const;  // the same, counted from the anchor
    Rect getBoundingBox() const;                       // in the parent's space
    Rect getWorldBoundingBox() const;
    bool contains(const Touch* touch) const;  // the touch is on its content, edges included

    // --- Drawing
    virtual void draw(Renderer& renderer, const DrawState& state);
    virtual void visit(Renderer& renderer, const DrawState& parent);
    // Its place in the last frame's drawing, 0 when it wasn't drawn.
    int getDrawOrder() const;
    // Gives it and all that is visible in it the places that a drawing would give them now.
    void renewDrawOrders();

    Object* getUserObject() const { return userObject_; }
    void setUserObject(Object* object) { userObject_ = object; }

protected:
    void stampDrawOrder(const DrawState& state);
    // The colour to draw with: its own on top of the cascading ancestors'.
    Color4 tintOver(Color4 ancestors) const { return tint_ * ancestors; }
    virtual void childChanged(Node* /*child*/, bool /*added*/) {}
    void setContentBox(const Rect& box);

private:
    void detach(Node* child, bool cleanup);
    bool isDrawnBefore(const Node& sibling) const;
    void sortChildren() const;

    Point position_;
    Point anchor_;
    Size contentSize_;
    Point contentCorner_;
    float scaleX_ = 1, scaleY_ = 1;
    float rotation_ = 0;
    Color4 tint_;
    int tag_ = kNoTag;
    int zOrder_ = 0;
    unsigned arrival_ = 0;
    int drawOrder_ = 0;
    unsigned drawnFrame_ = 0;
    bool visible_ = true;
    bool cascading_ = false;
    bool ignoresAnchor_ = false;
    bool running_ = false;
    bool left_ = false;
    mutable bool sorted_ = true;
    mutable bool transformDirty_ = true;
    mutable Transform transform_;
    Node* parent_ = nullptr;
    mutable std::vector<Ref<Node>> children_;
    Shader* shader_ = nullptr;  // shaders live as long as the program
    Ref<Object> userObject_;
    std::string nodeName_;
};

// Walks down by tags: child<Label>(root, {1, 4, 2}). Null when a tag is missing or the node is of another class.
Node* descendant(const Node* root, std::initializer_list<int> tags);

template <class T = Node>
T* child(const Node* root, std::initializer_list<int> tags) {
    return dynamic_cast<T*>(descendant(root, tags));
}
template <class T = Node>
T* child(const Node* root, int tag) {
    return dynamic_cast<T*>(descendant(root, {tag}));
}

// The mark of what has a colour and can fade: sprites, labels, nine-slices, colour layers, buttons, armatures. Plain
// nodes and layers only hand opacity and colour on, if they cascade. Ask with dynamic_cast<Tinted*>(node).
class Tinted {
public:
    virtual ~Tinted() = default;
};

class TintedNode : public Node, public Tinted {
public:
    static TintedNode* create() { return make<TintedNode>(); }
};
