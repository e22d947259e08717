// The checkers of textures, time and memory.
#include <gmock/gmock.h>

#include "Classes/core/util/CMemoryCheck.h"
#include "Classes/core/util/CTimeCheck.h"
#include "Classes/ui/nodes/CTextureCheck.h"
#include "tests/fixtures/Screen.h"

class CheckTest : public Screen {};

TEST_F(CheckTest, ForgetsTheTexturesThatAScreenBrought) {
    TextureCache& cache = TextureCache::get();
    auto* check = CTextureCheck::getInstance();
    cache.setAddImgCallBack(method(check, &CTextureCheck::addImageCallBack));
    auto add = [&](const char* name) { return cache.add(Image{1, 1, {1, 2, 3, 4}}, name); };
    add("before");
    check->startListener();
    add("panel");
    add("gone");
    cache.remove("gone");
    check->startListener();  // already listening: nothing is forgotten
    check->removeTextures();
    EXPECT_TRUE(cache.get("before"));
    EXPECT_FALSE(cache.get("panel"));
    add("after");
    check->removeTextures();
    EXPECT_TRUE(cache.get("after"));

    check->setOverSize(20);
    check->checkAndRemove();
    EXPECT_TRUE(cache.get("after"));
    drainReleasePool();
    check->setOverSize(20.5f);
    check->checkAndRemove();
    EXPECT_FALSE(cache.get("after"));
    CTextureCheck::destoryInstance();
    add("unheard");
    cache.removeAll();
}

TEST_F(CheckTest, MeasuresDelaysAcrossTheCountersEnd) {
    auto* check = CTimeCheck::getInstance();
    device.now = 1'999'999'950;  // 50 ms before the counter begins anew
    check->logTime();
    device.now += 100;
    EXPECT_EQ(check->diffWithLog(), 100);
    EXPECT_FALSE(check->checkIsOutDelay(100));
    device.now += 1;
    EXPECT_TRUE(check->checkIsOutDelay(100));
    CTimeCheck::destoryInstance();
}

TEST_F(CheckTest, PrintsMemoryDifferences) {
    testing::internal::CaptureStdout();
    CMemoryCheck::getInstance()->coutDiff("scene");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "scene: 0m\n");
    CMemoryCheck::destoryInstance();
}
