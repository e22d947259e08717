/*
 * Checks how nodes enter, leave, are ordered, found and destroyed, and when the director changes
 * scenes. Actors append to one shared log as they enter (+), leave (-), die (~) or are updated, so
 * a single string compares the whole order of events. The hooks of an actor change the tree in the
 * middle of such an event, which is where a walk over children could break. Removed nodes often
 * live on until a frame empties the release pool, so the tests play frames, or drain the pool,
 * where destruction matters.
 */
#include "tests/fixtures/Screen.h"
#include "tests/fixtures/Tree.h"

namespace {

// Writes what happens to it.
class Actor : public Node {
public:
    // The log is held by reference and written even in the destructor, so it has to outlive every
    // actor.
    Actor(std::string& log, std::string name) : log(log), name(std::move(name)) {}
    ~Actor() override { log += "~" + name + " "; }
    // The base class goes first and lets the children enter, so a child writes before its parent.
    // The hook comes last, when this node has already been logged. Leaving works the same way.
    void onEnter() override {
        Node::onEnter();
        log += "+" + name + " ";
        if (entered) entered();
    }
    void onExit() override {
        Node::onExit();
        log += "-" + name + " ";
        if (left) left();
    }
    void update(float) override { log += name; }

    std::string& log;
    std::string name;
    std::function<void()> entered, left;
};

class SceneTest : public Tree {
protected:
    // The director goes here, before the members are destroyed, because actors still in its scene
    // write to the log as they die.
    ~SceneTest() override { destroyDirector(); }
    Actor* actor(std::string name) { return make<Actor>(log, std::move(name)); }
    // Reads the tags as letters, so the order of the children can be compared as one word.
    std::string names(const Node* parent) {
        std::string all;
        for (auto& child : parent->getChildren()) all += static_cast<char>(child->getTag());
        return all;
    }
    std::string log;
};

class SightTest : public Screen {};

}  // namespace

TEST_F(SceneTest, ChildrenEnterInTheCallAndLeaveInTheCall) {
    auto* parent = actor("parent");
    auto* child = actor("child");
    parent->addChild(child);
    EXPECT_EQ(log, "");
    child->entered = [&] { EXPECT_EQ(child->getParent()->getParent(), director().getRunningScene()); };
    add(parent);
    EXPECT_EQ(log, "+child +parent ");
    parent->addChild(actor("late"));
    log.clear();
    parent->removeFromParent();
    EXPECT_EQ(log, "-child -late -parent ");
    EXPECT_FALSE(child->isRunning());
    log.clear();
    frames();
    // The parent writes first because its own destructor body runs before the base class lets go
    // of the children.
    EXPECT_EQ(log, "~parent ~child ~late ");
}

TEST_F(SceneTest, NodesMayLeaveWhileTheyEnter) {
    auto *parent = actor("parent"), *hasty = actor("hasty"), *other = actor("other");
    parent->addChild(hasty);
    parent->addChild(other);
    // The parent is emptied while it is still walking its children. The second child hasn't
    // entered by then, so it must neither enter nor leave, and its hook stays silent until it is
    // added again.
    hasty->entered = [&] { parent->removeAllChildren(); };
    other->left = [&] { parent->removeFromParent(); };
    add(parent);
    EXPECT_EQ(log, "+hasty -hasty +parent ");
    parent->addChild(other);
    log.clear();
    other->removeFromParent();
    EXPECT_EQ(log, "-other -parent ");
    EXPECT_EQ(scene->getChildrenCount(), 0);
}

TEST_F(SceneTest, OrderIsByZThenByArrival) {
    auto* parent = add(Node::create());
    for (auto [tag, z] : {std::pair('a', 0), {'b', 0}, {'c', -1}, {'d', 2}, {'e', 0}})
        parent->addChild(Node::create(), z, tag);
    EXPECT_EQ(names(parent), "cabed");
    parent->getChildByTag('a')->setZOrder(0);
    // Setting the same z again counts as a new arrival and moves the node behind its equals: b, e,
    // then a.
    EXPECT_EQ(names(parent), "cbead");
    // Adding a child again to its own parent moves it; with -1 it lands behind c, which was there
    // first.
    parent->addChild(parent->getChildByTag('d'), -1, 'd');
    EXPECT_EQ(names(parent), "cdbea");
    // This would close a ring in the tree, so it is refused and the parent stays where it was.
    parent->getChildByTag('b')->addChild(parent);  // its own ancestor
    EXPECT_EQ(parent->getParent(), scene);
}

TEST_F(SceneTest, TheSceneReportsItsChildren) {
    std::string changes;
    scene->setChildChangeCallback([&](Node* child, bool added) {
        EXPECT_EQ(child->getParent(), scene);
        changes += (added ? "+" : "-") + std::to_string(child->getTag()) + " ";
        // The callback takes itself away while it is running, and the scene must survive that.
        // This is why 6 goes unreported; the second removal of tag 2 finds nothing and is silent
        // as well.
        if (child->getTag() == 3 && added) scene->setChildChangeCallback(nullptr);
    });
    for (int tag : {1, 2, 4, 5}) scene->addChild(Node::create(), 0, tag);
    scene->removeChildByTag(2);
    scene->getChildByTag(4)->removeFromParent();
    scene->removeAllChildren();
    scene->removeChildByTag(2);
    scene->addChild(Node::create(), 0, 3);
    scene->addChild(Node::create(), 0, 6);
    EXPECT_EQ(changes, "+1 +2 +4 +5 -2 -4 -1 -5 +3 ");
}

TEST_F(SceneTest, AReplacedSceneStaysUntilTheNextFrame) {
    int calls = 0;
    director().setReplaceSceneCallback([&] { ++calls; });
    auto* old = actor("old");
    scene->addChild(old, 0, 101);
    old->left = [&] { EXPECT_EQ(director().getRunningScene(), scene); };
    auto* next = Scene::create();
    auto* fresh = actor("fresh");
    next->addChild(fresh, 0, 102);
    fresh->entered = [&] { EXPECT_EQ(director().getRunningScene(), next); };

    // Out of a running action, as a screen does that closes itself.
    log.clear();
    // The request is made in the middle of a frame, so the old scene has to remain in place and
    // usable until that frame is over.
    old->runAction(act::call([&] {
        director().replaceScene(next);
        EXPECT_EQ(sceneChild<Actor>(101), old);
        old->addChild(actor("guest"));
    }));
    old->scheduleUpdate();
    frames();
    EXPECT_EQ(log, "old+guest ");
    EXPECT_EQ(director().getRunningScene(), scene);
    frames();
    // The old scene leaves and is destroyed before the new one enters, and it gets no further
    // update in the second frame.
    EXPECT_EQ(log, "old+guest -guest -old ~old ~guest +fresh ");
    EXPECT_EQ(sceneChild<Actor>(102), fresh);
    EXPECT_EQ(sceneChild<Actor>(101), nullptr);
    EXPECT_EQ(calls, 1);
}

TEST_F(SceneTest, TheLastOfSeveralReplacementsCounts) {
    auto *first = Scene::create(), *second = Scene::create();
    first->addChild(actor("first"));
    // The second request comes while the first is being carried out, out of the old scene's exit,
    // and still takes its place in the same frame.
    add(actor("old"))->left = [&] { director().replaceScene(second); };
    director().replaceScene(first);
    frames();
    EXPECT_EQ(director().getRunningScene(), second);
    EXPECT_EQ(log, "+old -old ~first ~old ") << "the first one never enters";
}

TEST_F(SceneTest, TimersStandOffStageAndEndWithTheNode) {
    // The Ref keeps the node alive through its removal, so it can be added again below.
    Ref<Actor> node = actor("x");
    int functions = 0;
    node->scheduleUpdate();
    node->schedule([&] { ++functions; });
    frames(2);
    EXPECT_EQ(log, "");
    add(node.get());
    log.clear();
    frames(3);
    EXPECT_EQ(log, "xxx");
    // In three frames the scheduled function runs twice, once less than update. Removing the node
    // ends both for good; adding it again doesn't bring them back.
    EXPECT_EQ(functions, 2);
    node->removeFromParent();
    add(node.get());
    log.clear();
    frames(3);
    EXPECT_EQ(log, "") << "cleaned up";
    EXPECT_EQ(functions, 2);
}

TEST_F(SceneTest, DeletedOutrightANodeLeavesItsParent) {
    // The destructor has to take the node out of its parent, or the scene would keep a dangling
    // pointer that the next frame follows.
    delete add(actor("x"));
    EXPECT_EQ(scene->getChildrenCount(), 0);
    frames();
}

TEST_F(SceneTest, TagsLeadDownTheTree) {
    auto* panel = Node::create();
    auto* row = TintedNode::create();
    panel->addChild(row, 0, 4);
    row->addChild(Node::create(), 0, 2);
    scene->addChild(panel, 0, 1);
    EXPECT_EQ(child<TintedNode>(scene, {1, 4}), row);
    EXPECT_EQ(child<TintedNode>(scene, {1, 4, 2}), nullptr) << "of another class";
    // A tag missing halfway ends the search with null instead of going on from the last node
    // found.
    EXPECT_EQ(child(scene, {1, 5, 2}), nullptr);
    EXPECT_EQ(sceneChild({1, 4}), row);
}

TEST_F(SceneTest, SpacesFollowPlaceScaleTurnAndAnchor) {
    auto* parent = add(Node::create());
    parent->setPosition(100, 50);
    parent->setScale(2);
    auto* node = Node::create();
    parent->addChild(node);
    node->setContentSize({10, 20});
    node->setAnchor(0.5f, 0.5f);
    node->setPosition(5, 5);
    EXPECT_EQ(node->getBoundingBox(), Rect(0, -5, 10, 20));
    // The box's corner (0, -5) is doubled and moved by (100, 50), which gives (100, 40); the size
    // doubles to 20 × 40.
    EXPECT_EQ(node->getWorldBoundingBox(), Rect(100, 40, 20, 40));
    EXPECT_EQ(node->toNode(Point(110, 60)), Point(5, 10));
    node->setIgnoresAnchorForPosition(true);
    EXPECT_EQ(node->toWorld(Point()), Point(110, 60));
    node->setIgnoresAnchorForPosition(false);
    node->setRotation(90);  // clockwise: up becomes right
    // The point lies 10 above the anchor. After the turn it is 10 to the right, at (15, 5) in the
    // parent, and so at (130, 60) in the world.
    Point up = node->toWorld({5, 20});
    EXPECT_NEAR(up.x, 130, 1e-3);
    EXPECT_NEAR(up.y, 60, 1e-3);
    // A scale of 0 can't be undone, so whatever toNode gives must not lie within the node, or it
    // would seem to be hit.
    node->setScale(0);
    EXPECT_FALSE(Rect(Point(), node->getContentSize()).contains(node->toNode(Point(110, 60))));
}

TEST_F(SightTest, WhatMeetsTheVisibleAreaIsInSight) {
    EXPECT_TRUE(director().checkVisibility({0, -9999, 1, 1})) << "no scene: anything may be";
    view().resize(768, 1024);  // crops 141.3 units above and below
    show(Scene::create());
    EXPECT_TRUE(director().checkVisibility({-10, 500, 20, 20}));
    // The area ends at 140, just under the crop of 141.3; two units more reach into sight.
    // Touching it with a part is enough.
    EXPECT_FALSE(director().checkVisibility({0, 100, 640, 40}));
    EXPECT_TRUE(director().checkVisibility({0, 100, 640, 42}));
}

TEST_F(SceneTest, AChildsExitMayRemoveTheParentThatIsBeingEmptied) {
    Actor* parent = add(actor("parent"));
    Actor* first = actor("a");
    parent->addChild(first);
    parent->addChild(actor("b"));
    first->left = [parent] { parent->removeFromParent(); };
    // Without the pool's hold the parent lives by its place in the scene alone. Losing that in the
    // child's exit must not destroy it while it is still being emptied, so it dies last.
    drainReleasePool();
    log.clear();
    parent->removeAllChildren();
    EXPECT_EQ(log, "-a -b -parent ~a ~b ~parent ");
}

TEST_F(SceneTest, LookingForATagLeavesAWalkOverTheChildrenAlone) {
    Node* parent = add(Node::create());
    for (char name : {'a', 'b', 'c'}) parent->addChild(Node::create(), 0, name);
    std::string walked;
    for (const auto& child : parent->getChildren()) {
        walked += static_cast<char>(child->getTag());
        // The new z makes the order stale at each step. If the search by tag sorted the children,
        // it would shift them under this loop, and some would be visited twice or not at all.
        child->setZOrder(1);
        EXPECT_TRUE(parent->getChildByTag('a'));
    }
    EXPECT_EQ(walked, "abc");
}

TEST_F(SceneTest, ATimerMayEndTheDirector) {
    // The first timer destroys the director whose scheduler is calling it. The second must then
    // not run, and the frames that follow must do without a scene.
    director().getScheduler().schedule([] { destroyDirector(); }, 0);
    director().getScheduler().schedule([this] { log += "too late"; }, 0);
    frames(3);
    EXPECT_EQ(log, "");
    EXPECT_FALSE(director().getRunningScene());
}
