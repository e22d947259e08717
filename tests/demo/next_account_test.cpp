// Two accounts play one after the other in the same run. The second sees what it would after a fresh start, whatever
// the first has done. For more deeds of the first, or others:
//
//   MONKEY_STEPS=50 MONKEY_SEED=2 ./test -R NextAccount
#include <gtest/gtest.h>

#include <iostream>
#include <iterator>
#include <map>
#include <numeric>
#include <set>

#include "Classes/net/GameNetDelegate.h"
#include "demo/play/Monkey.h"
#include "demo/play/Sight.h"
#include "tests/fixtures/EveryScreen.h"

namespace {

constexpr int kGroups = 12;  // of screens whose names are next to each other

class TheNextAccount : public Stage, public testing::WithParamInterface<int> {
protected:
    // But for the settings, which are the device's.
    static std::vector<std::string> screens() {
        std::vector<std::string> all;
        for (const auto& [name, entry] : Screens::all())
            if (entry.player == "advanced" && !holdsThePlayer(name) && name != "settings") all.push_back(name);
        const auto begin = [&](int group) { return all.begin() + std::ssize(all) * group / kGroups; };
        return {begin(GetParam()), begin(GetParam() + 1)};
    }

    void logInAsSecond() {
        device.now = morning + 10 * 3'600'000;
        auto player = server.player();
        *player = *PlayerState::named("advanced");
        player->userId = 10'002;
        player->nick = "小满";
        player->money = 60'000;
    }

    void letFirstIn() {
        restart();
        playAs("advanced");
    }

    // All texts and pictures. Which of them lie over others depends on where people stand.
    std::multiset<std::string> lookAt(const std::string& screen) {
        device.seedRandom(1);
        open(screen);
        std::multiset<std::string> seen;
        for (const Node* node : sight::shown())
            if (node->getChildrenCount() == 0) seen.insert(sight::nameOf(node));
        return seen;
    }

    static std::string missing(const std::multiset<std::string>& from, const std::multiset<std::string>& all) {
        std::vector<std::string> left;
        std::ranges::set_difference(all, from, std::back_inserter(left));
        return std::accumulate(left.begin(), left.end(), std::string(),
                               [](const auto& words, const auto& word) { return words + word + "; "; });
    }

    const int64_t morning = device.now;
};

}  // namespace

TEST_P(TheNextAccount, SeesNothingOfTheOneBefore) {
    std::map<std::string, std::multiset<std::string>> atFirst;
    logInAsSecond();
    for (const auto& screen : screens()) atFirst[screen] = lookAt(screen);

    device.now = morning;
    device.eraseFiles();
    letFirstIn();
    Monkey first(*this, fromEnvironment("MONKEY_SEED", GetParam()), std::cout);
    for (const auto& screen : screens()) {
        if (me().sc_nowServer != MyTools::kInGame) letFirstIn();  // it has left
        open(screen);
        for (int steps = fromEnvironment("MONKEY_STEPS", 4); steps > 0; --steps) first.step();
        first.checkBooks();  // and until all has come that is on its way
    }
    GameNetDelegate::sharedDelegate()->restartGame();

    logInAsSecond();
    for (const auto& screen : screens()) {
        const auto now = lookAt(screen);
        EXPECT_EQ(missing(now, atFirst[screen]), "") << "missing on " << screen;
        EXPECT_EQ(missing(atFirst[screen], now), "") << "left on " << screen;
    }
}
INSTANTIATE_TEST_SUITE_P(, TheNextAccount, testing::Range(0, kGroups));
