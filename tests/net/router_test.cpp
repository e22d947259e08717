// The way from request methods to builders, and from replies to handlers.
#include "share.pb.h"
#include "tests/fixtures/Online.h"

using Router = Online;

// Both functions below leave their trace here, so an unchanged value means that neither has run.
static std::string taken;

// The parameter types are what a "CS" call has to match.
static bool build(int number, const std::string& text, const std::vector<int>& list) {
    taken = std::to_string(number) + text + std::to_string(list.size());
    return true;
}
static void handle(const shareproto::cs_walk& message) { taken = "x " + std::to_string(message.x_pos()); }
// 99002 has no builder, so only replies can use it.
static const NC_Notification::Commands commands{{99'001, build, handle}, {99'002, nullptr, handle}};

TEST(Notification, PostsTypedValuesAndParsedMessages) {
    using std::string;
    NC_Notification::notifyNC("CS", 99'001, 5, string("text"), std::vector{1, 2});
    EXPECT_EQ(taken, "5text2");
    NC_Notification::notifyNC("CS", 99'001, 5);
    EXPECT_EQ(taken, "50") << "what wasn't posted is empty";
    // Byte 08 announces field 1 as a varint, and 07 is its value.
    NC_Notification::notifyNC("SC", 99'001, std::string_view("\x08\x07"));
    EXPECT_EQ(taken, "x 7");

    // None of the next four calls may replace this.
    taken = "nothing";
    NC_Notification::notifyNC("CS", 99'002, 5);
    NC_Notification::notifyNC("SC", 99'003, std::string_view());
    NC_Notification::notifyNC("CS", 99'001, 5.0);  // of another type than the builder takes
    NC_Notification::notifyNC("XX", 99'001, 5);
    EXPECT_EQ(taken, "nothing");
}
