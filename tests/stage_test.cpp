#include "tests/Stage.h"

// What the player owns comes from the server, and none of it is left for who logs in next.
TEST_F(Stage, APlayerEntersWithAllTheyOwn) {
    server.player()->money = 1234;
    login();
    EXPECT_TRUE(playUntil([&] { return me()->money == 1234; })) << device.log;
    EXPECT_EQ(me()->getSelfUserId(), 10'001);
}
