#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/io/Files.h"

// Graphics drivers keep some memory for themselves until the end. (Leaks of our own are still found.)
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libGLES\nleak:libLLVM\nleak:libX11\n";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

int main(int argc, char** argv) {
    // The search for leaks at the end can trip over threads of the software renderer: it gets none.
    setenv("LP_NUM_THREADS", "0", 1);
    setenv("MESA_SHADER_CACHE_DISABLE", "true", 1);
    testing::InitGoogleMock(&argc, argv);
    Files::get().setAssetFolder(DEMO_CONTENT);
    return RUN_ALL_TESTS();
}
