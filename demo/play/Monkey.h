#pragma once

#include <iosfwd>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

class Node;
class Playtester;

// A careless player on a bad line: taps, drags and types at random, while the server is slow, refuses, hangs up and
// pushes. The same seed makes the same choices. Each deed is written to the diary before it is done, so a crash leaves
// its story.
class Monkey {
public:
    Monkey(Playtester& hands, unsigned seed, std::ostream& diary);
    ~Monkey();

    void step();
    // With the server at its best again: to a hub that answers a tap. False when it finds no way there.
    bool findWayOut();
    // The names of the nodes that it has seen and that still live; none once the game has ended.
    std::vector<std::string> survivors() const;

private:
    void tapControl();
    void tapThing();
    void tapTwice();
    void tapAnywhere();
    void hold();
    void drag();
    void pinch();
    void loseTouch();
    void type();
    void wait();
    void doze();
    void changeServer();
    void push();
    void calmServer();
    void tryToLeave();
    bool hubAnswers();

    int below(std::size_t limit);
    Point anyPoint();
    Point anyControl();  // or anything, where there is none
    Point anyThing();    // a picture, a text, a figure, a piece of furniture
    Point freshestOf(const std::vector<Node*>& nodes);
    void look();
    void note(const std::string& words);

    Playtester& hands_;
    std::mt19937 random_;
    std::ostream& diary_;
    std::map<std::string, int> tried_;  // how often, by name
    std::map<unsigned, Weak<Node>> seen_;
    int steps_ = 0;
    int boredom_ = 0;   // choices in a row that were stale
    int badSteps_ = 0;  // until the server behaves again
    bool leaving_ = false;
};
