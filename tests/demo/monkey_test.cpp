// A careless player on every screen of the list. A run goes the same way every time; for a longer one, or another:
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

    const unsigned objectsBefore = countLivingObjects();
    const unsigned seed = seedFor(GetParam());
    Monkey monkey{*this, seed, std::cout};
};

}  // namespace

TEST_P(ACarelessPlayer, BreaksNothingAndGetsOut) {
    const ScreenShape& shape = kScreenShapes[seed % std::size(kScreenShapes)];
    view().resize(shape.width, shape.height);
    open(GetParam());
    ASSERT_FALSE(HasFailure());
    for (int steps = fromEnvironment("MONKEY_STEPS", 20); steps > 0 && device.errors.empty(); --steps) {
        monkey.step();
        if (steps % 4 == 0) std::erase_if(sounds->sounds, [](const auto& sound) { return !sound.loop; });  // they end
    }
    if (device.errors.empty() && !holdsThePlayer(GetParam()) && !monkey.findWayOut()) fail("there is no way out");
    if (HasFailure() || !device.errors.empty()) savePicture("monkey-" + GetParam());
}
INSTANTIATE_TEST_SUITE_P(, ACarelessPlayer, EveryScreen::names(), EveryScreen::testName);
