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

// A careless player: taps, drags and types at random, while the server refuses and pushes, on a line that may be bad.
// The same seed makes the same choices. Each deed is written to the diary before it is done, so a crash leaves its
// story; behind it stand the commands that have reached the server.
class Monkey {
public:
    enum class Line { Fast, Slow, Breaking };

    Monkey(Playtester& hands, unsigned seed, std::ostream& diary);
    ~Monkey();

    void setLine(Line line);
    void step();
    // On a fast line, with the server at its best, until nothing is under way any more. Then client and server have to
    // agree; what they don't agree on is returned. The second looks after one more visit to the hub.
    std::string checkBooks();
    std::string checkBooksInHub();
    // Then to a hub that answers a tap. False when it finds no way there.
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
    void refuse();
    void push();
    void present();
    void breakLine();
    void calmServer();
    void calmDown();
    void tryToLeave();
    bool hubAnswers();

    int below(std::size_t limit);
    Point anyPoint();
    Point anyControl();  // or anything, where there is none
    Point anyThing();    // a picture, a text, a figure, a piece of furniture
    Point freshestOf(const std::vector<Node*>& nodes);
    void look();
    void note(const std::string& words);
    void noteRequests();

    Playtester& hands_;
    std::mt19937 random_;
    std::ostream& diary_;
    std::map<std::string, int> tried_;  // how often, by name
    std::map<unsigned, Weak<Node>> seen_;
    Line line_ = Line::Fast;
    std::size_t requestsNoted_ = 0;
    int steps_ = 0;
    int boredom_ = 0;   // choices in a row that were stale
    int badSteps_ = 0;  // until the server behaves again
    bool leaving_ = false;
};
