// A careless player on every screen of the list, each on three lines. A run goes the same way every time; for a longer
// one, or another:
//
//   MONKEY_STEPS=300 MONKEY_SEED=2 ./test -R Careless
#include "demo/play/Monkey.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <iostream>

#include "engine/anim/Armature.h"
#include "engine/base/ObjectCount.h"
#include "engine/script/ScriptEngine.h"
#include "tests/fixtures/EveryScreen.h"

namespace {

int fromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

unsigned seedFor(const std::string& screen) {
    unsigned seed = fromEnvironment("MONKEY_SEED", 0);
    for (unsigned char letter : screen) seed = seed * 31 + letter;
    return seed;
}

// Two steps of the guide, shown without the rest of it; a download; the sample that is a whole app by itself.
bool holdsThePlayer(const std::string& screen) {
    return screen == "fitting-novice" || screen == "step-guide" || screen == "update" || screen == "publisher-kit";
}

class ACarelessPlayer : public EveryScreen {
protected:
    void TearDown() override {
        EveryScreen::TearDown();
        EXPECT_THAT(monkey.survivors(), testing::IsEmpty()) << "they outlive the game";
        ScriptEngine::destroy();
        ArmatureStore::get().removeAll();
        drainReleasePool();
        constexpr unsigned kKeptForGood = 24;  // at most: the sound engine, shaders and the pages of glyphs
        EXPECT_LE(countLivingObjects(), objectsBefore + kKeptForGood);
    }

    void play(Monkey::Line line, int steps) {
        std::cout << "line " << static_cast<int>(line) << "\n";
        open(GetParam());
        if (HasFailure()) return;
        monkey.setLine(line);
        for (; steps > 0 && device.errors.empty(); --steps) {
            monkey.step();
            if (steps % 4 == 0)
                std::erase_if(sounds->sounds, [](const auto& sound) { return !sound.loop; });  // they end
        }
        if (!device.errors.empty()) return;
        EXPECT_EQ(monkey.checkBooks(), "");
        if (holdsThePlayer(GetParam())) return;
        if (!monkey.findWayOut()) return fail("there is no way out");
        EXPECT_EQ(monkey.checkBooks(), "") << "in the hub";
    }

    const unsigned objectsBefore = countLivingObjects();
    const unsigned seed = seedFor(GetParam());
    Monkey monkey{*this, seed, std::cout};
};

}  // namespace

TEST_P(ACarelessPlayer, BreaksNothingKeepsTheBooksAndGetsOut) {
    const ScreenShape& shape = kScreenShapes[seed % std::size(kScreenShapes)];
    view().resize(shape.width, shape.height);
    const int only = fromEnvironment("MONKEY_LINE", -1);
    for (auto line : {Monkey::Line::Fast, Monkey::Line::Slow, Monkey::Line::Breaking})
        if ((only < 0 || only == static_cast<int>(line)) && !HasFailure() && device.errors.empty())
            play(line, fromEnvironment("MONKEY_STEPS", 7));
    if (HasFailure() || !device.errors.empty()) savePicture("monkey-" + GetParam());
}
INSTANTIATE_TEST_SUITE_P(, ACarelessPlayer, EveryScreen::names(), EveryScreen::testName);
