// The connection against the demo server: how it starts, ends and fails.
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <functional>
#include <thread>

#include "Classes/net/CCNetDelegate.h"
#include "Classes/net/cmd/Session.h"
#include "demo/server/DemoServer.h"
#include "engine/base/Scheduler.h"
#include "engine/scene/Director.h"

namespace {

// Writes down each callback as a word, so that comparing one string checks which events came, how
// often and in what order.
class Client : public CCNetDelegate {
public:
    using CCNetDelegate::forgetRequests;
    std::string events, received;

    // Appends, because answers may arrive in several pieces or several at once.
    void onMessageReceived(CCBuffer& bytes) override { received += bytes.readWholeData(); }
    void onConnected() override { events += "connected "; }
    void onConnectTimeout() override { events += "late "; }
    void onDisconnected() override { events += "disconnected "; }
    void onExceptionCaught(CCSocketStatus) override { events += "refused "; }
};

class SocketTest : public testing::Test {
protected:
    // The client goes first, while the director whose scheduler drives it still exists. The
    // director is shared by the whole program, so it is destroyed to give the next test a new one.
    void TearDown() override {
        client = nullptr;
        destroyDirector();
    }

    // Only starts the attempt. The connection comes about in later frames, so callers have to wait
    // for isConnected().
    void connectTo(int port) {
        client->setInetAddress(CCInetAddress("127.0.0.1", static_cast<uint16_t>(port)));
        ASSERT_TRUE(client->connect());
    }
    void frame(float seconds = 1 / 60.f) { director().getScheduler().tick(seconds); }
    // Frames until it comes true, or five seconds have passed.
    bool until(const std::function<bool()>& condition) {
        // Game time runs faster than the clock here: 5000 frames of 1/60 second make about 83
        // seconds of it. A limit counted in game time, such as the one for connecting, can
        // therefore run out during a wait.
        for (int i = 0; i < 5000; ++i) {
            if (condition()) return true;
            frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }

    Ref<Client> client = make<Client>();
    DemoServer server;
};

}  // namespace

TEST_F(SocketTest, SendsWhatIsQueuedAndReceivesTheAnswers) {
    // Sent without a connection, this must not turn up later. The server would find it ahead of
    // the first packet, and its complaints are checked below.
    client->send("too early");
    connectTo(server.getPort());
    EXPECT_FALSE(client->connect()) << "it is under way";
    ASSERT_TRUE(until([&] { return client->isConnected(); }));

    client->send(server.pack(5, 1, "\x08\x02"));
    // A packet with an empty body is 20 bytes long, the header alone.
    client->send(CCBuffer::create(server.pack(5, 1, "").data(), 20));
    ASSERT_TRUE(until([&] { return server.received(cmd::kSuggestNicks) == 2; }));
    // Two bare headers make 40 bytes, so anything beyond that includes some of a body.
    ASSERT_TRUE(until([&] { return client->received.size() > 40; }));
    // Bytes 8 to 11 of a packet hold the command, lowest byte first. The length is given because
    // the text would otherwise end at its first zero.
    EXPECT_EQ(client->received.substr(8, 4), std::string("\5\0\0\0", 4));
    EXPECT_EQ(server.getComplaints(), "");

    client->disconnect();
    // Disconnecting twice must be reported once.
    client->disconnect();
    EXPECT_EQ(client->events, "connected disconnected ");
    EXPECT_EQ(client->getSocketErr(), "ccDisconnect");
}

TEST_F(SocketTest, TellsOfALostAndOfARefusedConnection) {
    connectTo(server.getPort());
    ASSERT_TRUE(until([&] { return client->isConnected(); }));
    server.stop();
    ASSERT_TRUE(until([&] { return !client->isConnected(); }));
    // connect() still returns true with nobody listening; the refusal arrives as an event in a
    // later frame.
    ASSERT_TRUE(client->connect());
    ASSERT_TRUE(until([&] { return client->events == "connected disconnected refused "; })) << client->events;

    // The client keeps the address from connectTo(), so this relies on the server coming back on
    // the same port.
    server.start();
    ASSERT_TRUE(client->connect());
    EXPECT_TRUE(until([&] { return client->isConnected(); }));
}

TEST_F(SocketTest, GivesUpOnAHostThatDoesNotAnswer) {
    // Once its queue of new connections is full, a host lets further ones wait.
    sockaddr_in address{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    int host = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(bind(host, reinterpret_cast<sockaddr*>(&address), size), 0);
    // Port 0 let the system choose; this reads back which port it took.
    ASSERT_EQ(getsockname(host, reinterpret_cast<sockaddr*>(&address), &size), 0);
    ASSERT_EQ(listen(host, 0), 0);
    int others[4];
    for (int& other : others) {
        // Non-blocking, or connect() would hang here as soon as the queue is full.
        other = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
        connect(other, reinterpret_cast<sockaddr*>(&address), size);
    }

    connectTo(ntohs(address.sin_port));
    // The limit is counted in game time, so no real waiting is needed. It lies above six seconds
    // and at eight at the latest.
    for (int i = 0; i < 6; ++i) frame(1);
    EXPECT_EQ(client->events, "");
    frame(1);
    frame(1);
    EXPECT_EQ(client->events, "late ");
    for (int other : others) close(other);
    close(host);
}

// The server ends the connection while a long request is on its way. The next connection gets it from its first byte.
TEST_F(SocketTest, AHalfSentRequestStartsAnew) {
    connectTo(server.getPort());
    ASSERT_TRUE(until([&] { return client->isConnected(); }));
    std::string body(30'000, 'x');
    // About 9 MB in all.
    for (int i = 0; i < 300; ++i) client->send(server.pack(4, 1, body));  // more than the system's buffers hold
    server.setPaused(true);
    for (int i = 0; i < 300; ++i) frame();
    server.hangUp();
    server.setPaused(false);
    ASSERT_TRUE(until([&] { return !client->isConnected(); }));

    ASSERT_TRUE(client->connect());
    ASSERT_TRUE(until([&] { return client->isConnected(); }));
    // If the new connection began in the middle of a packet, the server would read body bytes as a
    // header and this request would not be recognised.
    client->send(server.pack(5, 1, ""));
    EXPECT_TRUE(until([&] { return server.received(cmd::kSuggestNicks) == 1; }));
    EXPECT_EQ(server.getComplaints(), "");
}

TEST(InetAddress, RemembersWhatANameStoodFor) {
    CCNetDelegate::setURLToIP("game.example", "10.1.2.3");
    CCInetAddress address;
    address.setPort(8000);
    EXPECT_EQ(address.setHost("game.example"), 0);
    EXPECT_EQ(address.getHostAddress(), "10.1.2.3:8000");
    EXPECT_EQ(address.setHost("127.0.0.1"), 0);
    EXPECT_EQ(CCNetDelegate::getIPByURL("127.0.0.1"), "127.0.0.1");
    // A name that can't be resolved gives an error and leaves the earlier IP in place, as the next
    // line checks. Names ending in .invalid are reserved and never resolve.
    EXPECT_EQ(address.setHost("nobody.invalid") == 0, false);
    EXPECT_EQ(address.getIp(), "127.0.0.1");
}

TEST(Buffer, KeepsNumbersAndTextsInNetworkOrder) {
    CCBuffer buffer(0);
    buffer.writeInt(1);
    buffer.writeShort(-2);
    buffer.writeDouble(-1.5);
    buffer.writeLengthAndString("hello");
    // Highest byte first: 1 becomes 00 00 00 01 and -2 becomes FF FE, which reads as 65534 without
    // a sign.
    EXPECT_EQ(std::string(buffer.data(), 6), std::string("\0\0\0\1\xFF\xFE", 6));
    EXPECT_EQ(buffer.readInt(), 1);
    EXPECT_EQ(buffer.readUShort(), 65534);
    EXPECT_EQ(buffer.readDouble(), -1.5);
    EXPECT_EQ(buffer.readLengthAndString(), "hello");
    EXPECT_EQ(buffer.readInt(), 0) << "nothing is left";

    CCBuffer moved("abcdef", 6);
    moved.skipData(2);
    // Drops the first three bytes wherever the reader stands, moves "def" to the front and fills
    // up with zeros. The reader, at 2 before, ends at 0 and not below it.
    moved.moveLeft(3);
    EXPECT_EQ(std::string(moved.data(), 6), std::string("def\0\0\0", 6));
    EXPECT_EQ(moved.getReaderIndex(), 0u);
    // Puts two zero bytes in front, so the writer goes from 3 to 5 while the reader stays at 0.
    moved.moveRight(2);
    EXPECT_EQ(moved.readWholeData(), std::string("\0\0def", 5));
    EXPECT_EQ(moved.getWriterIndex(), 5u);
}

TEST_F(SocketTest, AHalfSentRequestIsFinishedWhenTheOthersAreForgotten) {
    connectTo(server.getPort());
    ASSERT_TRUE(until([&] { return client->isConnected(); }));
    server.setPaused(true);
    for (int i = 0; i < 300; ++i) client->send(server.pack(4, 1, std::string(30'000, 'x')));
    for (int i = 0; i < 300; ++i) frame();
    // Drops what is still waiting, but the packet already begun must go out to its end. Otherwise
    // the server would take the next request for the rest of it.
    client->forgetRequests();
    server.setPaused(false);
    client->send(server.pack(5, 1, ""));
    EXPECT_TRUE(until([&] { return server.received(cmd::kSuggestNicks) == 1; }));
    EXPECT_EQ(server.getComplaints(), "");
}
