#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>

class Playtester;

// Something to do: lines of a tour (Tour.h) with ";" between them, or a function, which may take the Playtester.
class Steps {
public:
    Steps() = default;
    Steps(const char* lines);
    template <std::invocable<Playtester&> F>
    Steps(F function) : run_(function) {}
    template <std::invocable F>
    Steps(F function) : run_([function](Playtester&) { function(); }) {}

    explicit operator bool() const { return static_cast<bool>(run_); }
    void operator()(Playtester& tester) const {
        if (run_) run_(tester);
    }

private:
    std::function<void(Playtester&)> run_;
};

// The way to one screen, for ./play --screen, for tours and for tests.
struct ScreenEntry {
    std::string name;
    Steps open;  // from the hub; for a player without a role from the login
    // Without it: the button with "close", "back" or the like in its name, or else a tap beside the screen.
    Steps close;
    std::string player = "advanced";
    bool stays = false;  // it has no way out of its own
};

// The list of all screens. Each feature adds its own, in demo/features/NAME/Screens.cpp:
//
//   const Screens screens{
//       {"backpack", "tap mainUI_bagIcon"},
//       {"star-rewards", [] { SRewardLayer::createSRewardLayer(STAR_REWARD); }},
//       {.name = "create-role", .open = "tap loginUI_createC2", .close = "tap 返回", .player = "new"},
//   };
class Screens {
public:
    Screens(std::initializer_list<ScreenEntry> added);  // a name that is taken ends the program

    static const std::map<std::string, ScreenEntry>& all();
    static const ScreenEntry* find(const std::string& name);
};
