#include <gmock/gmock.h>

#include "engine/io/Files.h"

// The software renderer keeps some of its own memory when many textures were drawn.
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Files::get().setAssetFolder(DEMO_CONTENT);
    return RUN_ALL_TESTS();
}
