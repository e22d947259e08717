#include <gmock/gmock.h>

#include "engine/io/Files.h"

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    Files::get().setAssetFolder(DEMO_CONTENT);
    return RUN_ALL_TESTS();
}
