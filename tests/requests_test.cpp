// What each request method puts on the wire. Fields are written by their numbers, as a reader without the schema sees
// them: 2: "Mira" is field 2 of the message.
#include "share.pb.h"
#include "tests/Online.h"

namespace {

struct Case {
    void (*call)(GameNetDelegate& client);
    int cmd;
    const char* body;
};

const Case cases[] = {
    // Session
    {[](auto& c) { c.CS_Session_Login("7", "abc"); }, 1, "1: \"7\" 2: \"abc\" 3: 1 4: 1"},
    {[](auto& c) { c.CS_Create_Role(1, "Mira", 3); }, 2, "1: 1 2: \"Mira\" 4: 3"},
    {[](auto& c) { c.CS_Get_Online_Info(3); }, 3, "1: 3"},
    {[](auto& c) { c.CS_Get_RandomName(); }, 5, "1: 10"},
    {[](auto& c) {
         c.CS_Add_Items({300'001, 300'002}, {4});
     },
     1001, "1 { 1: 300001 2: 4 }"},
    {[](auto& c) { c.CS_Relogin(9); }, 1041, "1: 9 2: \"demosession00001\""},
    {[](auto& c) { c.CS_Special_Account_Verify(0); }, 1055, ""},
    {[](auto& c) { c.CS_Normal_Leave_Svr(); }, 1042, ""},
};

using Requests = Online;

TEST_F(Requests, TravelAsTheServersReadThem) {
    enter();
    for (const Case& c : cases) {
        std::size_t before = server.requests().size();
        c.call(*client);
        ASSERT_TRUE(until([&] { return server.requests().size() > before; })) << c.cmd;
        auto sent = server.requests()[before];
        shareproto::sc_null fields;
        fields.ParseFromString(sent.body);
        EXPECT_EQ(sent.cmd, c.cmd);
        EXPECT_EQ(fields.ShortDebugString(), c.body) << c.cmd;
    }
}

}  // namespace
