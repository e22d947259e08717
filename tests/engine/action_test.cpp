#include "engine/scene/Action.h"

#include <cmath>

#include "tests/fixtures/Tree.h"

namespace {

class ActionTest : public Tree {
protected:
    Action* note(char mark) {
        return act::call([this, mark] { log += mark; });
    }
    // What happened in each frame, split by "|".
    std::string play(int count) {
        log.clear();
        for (int i = 0; i < count; ++i) {
            frames();
            log += '|';
        }
        return log;
    }

    Node* node = add(Node::create());
    std::string log;
};

}  // namespace

TEST_F(ActionTest, NothingChangesBeforeTheNextStepAndTheEndIsExact) {
    node->setPosition(10, 10);
    node->runAction(act::moveTo(0.3f, {0.1f, 7.7f}));
    EXPECT_EQ(node->getPosition(), Point(10, 10));
    frames();
    EXPECT_EQ(node->getPosition(), Point(10, 10));
    frames(2);
    EXPECT_NE(node->getPosition(), Point(0.1f, 7.7f));
    frames();
    EXPECT_EQ(node->getPosition(), Point(0.1f, 7.7f));
    EXPECT_EQ(node->getNumberOfRunningActions(), 0);
}

TEST_F(ActionTest, SequencesSpawnsAndRepeats) {
    auto wait = [](float seconds) { return act::delay(seconds); };
    auto seq = [](act::List list) { return act::sequence(list); };
    struct Case {
        Ref<Action> action;
        const char* calls;
    };
    for (auto& [action, calls] : {
             Case{seq({note('a'), wait(0), note('b'), wait(0.25f), note('c')}), "ab||c|||"},
             {seq({}), "|||||"},
             {seq({wait(0.0625f), note('a'), wait(0.0625f), note('b'), wait(0.125f), note('c')}), "|ab|c|||"},
             {act::spawn({note('a'), seq({wait(0.125f), note('b')}), wait(0.25f)}), "a|b||||"},
             {act::repeat(note('a'), 3), "a|a|a|||"},
             {act::repeat(seq({note('a'), wait(0.25f)}), 2), "a||a|||"},
             {act::repeat(seq({wait(0.0625f), note('a')}), 3), "|aa|a|||"},
             {act::repeat(note('a'), 0), "|||||"},
             {act::repeatForever(seq({wait(0.125f), note('a'), note('b')})), "|ab|ab|ab|ab|"},
             {seq({act::repeat(seq({note('a'), wait(0.125f)}), 2), note('b')}), "a|a|b|||"},
         }) {
        node->runAction(action);
        EXPECT_EQ(play(5), calls);
        node->stopAllActions();
    }
}

TEST_F(ActionTest, CallbacksMayStopEverythingAndRemoveTheirNode) {
    Weak<Node> seen = node;
    node->runAction(act::sequence({note('a'), act::call([&] { node->stopAllActions(); }), note('b')}));
    node->runAction(act::repeatForever(note('c')));
    EXPECT_EQ(play(2), "a||");

    node->runAction(act::sequence({note('a'), act::removeSelf(), note('b')}));
    node->runAction(note('c'));
    EXPECT_EQ(play(2), "a||");
    EXPECT_FALSE(seen);
}

TEST_F(ActionTest, AnActionMayStartItselfAgain) {
    Ref<Action> again;
    int rounds = 0;
    again = act::sequence({act::call([&] {
                               if (++rounds < 3) node->runAction(again);
                           }),
                           note('a')});
    node->runAction(again);
    EXPECT_EQ(play(4), "||a||");
}

TEST_F(ActionTest, StandStillOffStageAndSurviveAMove) {
    auto* other = add(Node::create());
    Ref<Node> traveller = Node::create();
    traveller->runAction(act::moveTo(0.25f, {8, 0}));
    frames(3);
    add(traveller.get());
    frames(2);
    EXPECT_EQ(traveller->getPosition(), Point(4, 0));
    traveller->removeFromParent(false);
    frames(3);
    EXPECT_EQ(traveller->getPosition(), Point(4, 0));
    other->addChild(traveller);
    frames();
    EXPECT_EQ(traveller->getPosition(), Point(8, 0));

    traveller->runAction(act::repeatForever(note('a')));
    traveller->removeFromParent();
    EXPECT_EQ(traveller->getNumberOfRunningActions(), 0);
}

TEST_F(ActionTest, AreFoundAndStoppedByTag) {
    for (int tag : {5, 5, 6}) node->runAction(act::delay(9))->setTag(tag);
    auto* first = node->getActionByTag(5);
    node->stopActionByTag(5);
    EXPECT_NE(node->getActionByTag(5), nullptr);
    EXPECT_NE(node->getActionByTag(5), first);
    node->stopAction(node->getActionByTag(6));
    EXPECT_EQ(node->getActionByTag(6), nullptr);
    EXPECT_EQ(node->getNumberOfRunningActions(), 1);
}

TEST_F(ActionTest, TheTimeScaleDrivesThem) {
    director().getScheduler().setTimeScale(2);
    node->runAction(act::moveBy(1, {8, 0}));
    frames(3);
    EXPECT_EQ(node->getPosition(), Point(4, 0));
}

TEST_F(ActionTest, AStandstillOfTheProgramIsNotMadeUpFor) {
    node->runAction(act::repeatForever(act::sequence({act::delay(0.125f), note('a')})));
    frames();
    frames(1, 3600);
    EXPECT_EQ(log, "aaaaaaaa");
}

TEST_F(ActionTest, CurvesStartAndEndWhereTheyShould) {
    auto halfWay = [&](IntervalAction* action) {
        node->setPosition(0, 0);
        node->runAction(action);
        frames(5);
        float x = node->getPositionX();
        frames(4);
        EXPECT_EQ(node->getPositionX(), 1);
        return x;
    };
    auto way = [] { return act::moveTo(1, {1, 0}); };
    EXPECT_FLOAT_EQ(halfWay(way()), 0.5f);
    EXPECT_FLOAT_EQ(halfWay(act::easeOut(way(), 2)), std::sqrt(0.5f));
    EXPECT_FLOAT_EQ(halfWay(act::easeSineIn(way())), 1 - std::sqrt(0.5f));
    EXPECT_FLOAT_EQ(halfWay(act::easeSineOut(way())), std::sqrt(0.5f));
    EXPECT_NEAR(halfWay(act::easeSineInOut(way())), 0.5f, 1e-6f);
    EXPECT_NEAR(halfWay(act::easeBackIn(way())), -0.0876975f, 1e-6f);
    EXPECT_NEAR(halfWay(act::easeBackOut(way())), 1.0876975f, 1e-6f);
    EXPECT_FLOAT_EQ(halfWay(act::bezierTo(1, {0, 0}, {1, 0}, {1, 0})), 0.5f);
}

TEST_F(ActionTest, AShakenNodeReturnsToItsPlace) {
    node->setPosition(3, 4);
    node->runAction(CCShake::create(0.5f, 20));
    frames(3);
    EXPECT_NE(node->getPosition(), Point(3, 4));
    EXPECT_LE(std::abs(node->getPositionX() - 3), 10) << "it grows with the way";
    frames(3);
    EXPECT_EQ(node->getPosition(), Point(3, 4));
    node->runAction(CCFallOffShake::create(9, 20));
    frames(3);
    node->stopAllActions();
    EXPECT_EQ(node->getPosition(), Point(3, 4));
}

TEST_F(ActionTest, ACallbackThatStepsTheActionsStepsNone) {
    node->runAction(act::call([] { ActionManager::get().step(1); }));
    node->runAction(note('a'));
    node->runAction(note('b'));
    EXPECT_EQ(play(2), "ab||");
}
