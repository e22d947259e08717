#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

class DemoServer;
class Node;
class PlayedDevice;

// Somebody who plays: tests, tours and the entries of screens all act through this one pair of hands.
//
//   open("star-rewards");
//   tap(row(0), "领取");
//   settle();
//   lastToast();
//
// Things are named by their text, picture, name or class: see Sight.h. Points are window points. What can't be done is
// told to fail().
class Playtester {
public:
    virtual ~Playtester() = default;

    // --- Time
    void frames(int count = 1,
                float seconds = 1 / 60.f);  // of this length each: longer ones are those of a slow device
    void play(float seconds);
    // False, and a failure, when it does not come true within a minute of played time.
    bool playUntil(const std::function<bool()>& condition, std::string_view what = "what is waited for");
    // Until all requests are answered, nothing loads and the controls stand still.
    void settle();
    // On, as it is at first: no frame begins while the server owes an answer, so the machine's speed decides nothing.
    void setClockWaitsForServer(bool waits) { waitsForServer_ = waits; }

    // --- Looking
    Node* find(std::string_view what) const;  // null when it isn't shown
    Node* find(const Node* within, std::string_view what) const;
    Node* waitFor(std::string_view what);
    bool waitUntilGone(std::string_view what);
    // Of the list on top, or the one in this node; scrolls to it. In a grid, a whole line. A failure when there is
    // none.
    Node* row(int index, const Node* within = nullptr);
    int rowCount(const Node* within = nullptr) const;
    std::string texts(const Node* node) const;  // all that it says: "丝绸|3/10|领取"
    const std::string& lastToast();             // "" before the first
    void forgetToast() { toast_.clear(); }

    // --- Hands. Nothing waits afterwards: two taps in a row are a double tap.
    void tap(std::string_view what);  // once it is there
    void tap(const Node* within, std::string_view what);
    void tap(const Node* node);  // its middle
    void tap(Point point);
    void tapOutside();  // at the edge of the screen, beside any popup
    void goBack();      // by the button that leads out, or else beside the popup; from the hub nowhere
    void hold(Point point, float seconds = 1);
    void drag(Point from, Point to, float seconds = 0.3f);
    virtual void press(Point point);
    void moveTo(Point point);
    void release(Point point);
    void type(const std::string& text);
    void pressReturn();
    Point reach(const Node* node);  // its middle, once the list that holds it is scrolled there

    // --- The game. These need the demo server.
    // The server takes a named player. A test that wants it a little different changes it between this and open().
    void playAs(const std::string& player);
    // Through the login to the hub, or back there. Without a role the login is as far as it goes.
    void enterGame();
    // A screen of the list (Screens.h), from the hub; as the player of its entry, unless the server has one already.
    void open(const std::string& screen);
    void runScript(const std::string& statements);

    virtual void savePicture(const std::string& name) = 0;  // for a person to look at
    virtual void reportFailure(const std::string& line) = 0;
    void fail(const std::string& why);  // counts and reports it, with what is on the screen
    int failures() const { return failures_; }
    DemoServer* getServer() const { return server_; }

protected:
    // Without a device the clock is the real one.
    void playOn(PlayedDevice* device, DemoServer* server);
    virtual void letServerAnswer();  // on this thread, before and after each frame

private:
    void noteToast();

    PlayedDevice* device_ = nullptr;
    DemoServer* server_ = nullptr;
    bool waitsForServer_ = true;
    bool playerChosen_ = false;
    int failures_ = 0;
    std::string toast_;
    unsigned toastId_ = 0;
};
