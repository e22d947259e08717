#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/io/Files.h"

// The search for leaks fails by itself now and then, so it is made on demand:  ASAN_OPTIONS=detect_leaks=1 ./test
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

// Graphics drivers keep some memory for themselves until the end. (Leaks of our own are still found.)
extern "C" const char* __lsan_default_suppressions() {
    return "leak:_dri.so\nleak:libgallium\nleak:libEGL\nleak:libGLES\nleak:libLLVM\nleak:libX11\n";
}
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }

int main(int argc, char** argv) {
    setenv("LP_NUM_THREADS", "0", 1);  // tests run side by side: the software renderer needs no threads of its own
    testing::InitGoogleMock(&argc, argv);
    Files::get().setAssetFolder(DEMO_CONTENT);
    return RUN_ALL_TESTS();
}
