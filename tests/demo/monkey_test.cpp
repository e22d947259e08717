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

using Line = Monkey::Line;
constexpr const char* kLines[] = {"fast", "slow", "breaking"};

class ACarelessPlayer : public Stage, public testing::WithParamInterface<std::tuple<std::string, Line>> {
protected:
    void TearDown() override {
        Stage::TearDown();
        EXPECT_THAT(monkey.survivors(), testing::IsEmpty()) << "they outlive the game";
        ScriptEngine::destroy();
        ArmatureStore::get().removeAll();
        drainReleasePool();
        constexpr unsigned kKeptForGood = 24;  // at most: the sound engine, shaders and the pages of glyphs
        EXPECT_LE(countLivingObjects(), objectsBefore + kKeptForGood);
    }

    void play(int steps) {
        for (; steps > 0 && device.errors.empty(); --steps) {
            monkey.step();
            if (steps % 4 == 0)
                std::erase_if(sounds->sounds, [](const auto& sound) { return !sound.loop; });  // they end
        }
    }

    const unsigned objectsBefore = countLivingObjects();
    const std::string screen = std::get<0>(GetParam());
    const Line line = std::get<1>(GetParam());
    const unsigned seed = seedFor(screen);
    Monkey monkey{*this, seed, std::cout};
};

}  // namespace

TEST_P(ACarelessPlayer, BreaksNothingKeepsTheBooksAndGetsOut) {
    const ScreenShape& shape = kScreenShapes[seed % std::size(kScreenShapes)];
    view().resize(shape.width, shape.height);
    open(screen);
    ASSERT_FALSE(HasFailure());
    monkey.setLine(line);
    play(fromEnvironment("MONKEY_STEPS", 7));
    if (device.errors.empty() && !holdsThePlayer(screen)) {
        EXPECT_EQ(monkey.checkBooks(), "");
        if (!monkey.findWayOut()) fail("there is no way out");
        EXPECT_EQ(monkey.checkBooks(), "") << "in the hub";
    }
    if (HasFailure() || !device.errors.empty()) savePicture("monkey-" + screen + "-" + kLines[static_cast<int>(line)]);
}
INSTANTIATE_TEST_SUITE_P(
    , ACarelessPlayer, testing::Combine(EveryScreen::names(), testing::Values(Line::Fast, Line::Slow, Line::Breaking)),
    [](const auto& info) {
        return asTestName(std::get<0>(info.param) + "_" + kLines[static_cast<int>(std::get<1>(info.param))]);
    });
