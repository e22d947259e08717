// What a packet costs on its whole way, beside the plain use of the protocol's cipher and messages.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/rc4.h>

#include "Classes/core/player/MyTools.h"
#include "Classes/net/BaseRequestMsg.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/NC_Notification.h"
#include "bench/Measure.h"
#include "demo/server/DemoServer.h"
#include "engine/base/Platform.h"
#include "engine/io/Settings.h"
#include "engine/script/ScriptEngine.h"
#include "share.pb.h"

constexpr int kPackets = 10'000;
constexpr int kWalk = 99'000;  // a command of this program's own
static const std::string key(128, 'k');

class Quiet : public Platform {
    void writeLog(std::string_view, LogLevel, std::string_view) override {}
};

static shareproto::sc_walk walk(int number) {
    shareproto::sc_walk message;
    message.set_userid(10'000 + static_cast<unsigned>(number));
    message.set_x_pos(5);
    message.set_y_pos(7);
    return message;
}

static void handle(const shareproto::sc_walk& message) { benchmark::DoNotOptimize(message.x_pos()); }
static const NC_Notification::Commands commands{{kWalk, nullptr, handle}};

static void cipherAndMessagesAlone() {
    for (int i = 0; i < kPackets; ++i) {
        std::string body = walk(i).SerializeAsString();
        auto* bytes = reinterpret_cast<unsigned char*>(body.data());
        for (int direction = 0; direction < 2; ++direction) {
            RC4_KEY cipher;
            RC4_set_key(&cipher, 128, reinterpret_cast<const unsigned char*>(key.data()));
            for (int pass = 0; pass < 4; ++pass) RC4(&cipher, body.size(), bytes, bytes);
        }
        shareproto::sc_walk message;
        message.ParseFromString(body);
        handle(message);
    }
}

static void packets(benchmark::State& state) {
    Quiet quiet;
    setPlatform(&quiet);
    Settings::get().set("cipher.key", key);
    MyTools::GetInstance()->setUSEENCRYPTION(true);
    ScriptEngine::get().runString("function onMessageReceivedLua() return 'true,true' end");
    GameNetDelegate* client = GameNetDelegate::sharedDelegate();
    auto throughTheClient = [client] {
        for (int i = 0; i < kPackets; ++i) {
            std::string packet = BaseRequestMsg(kWalk, walk(i)).getSendMessage();
            packet[12] = 0;  // a reply's result
            CCBuffer received(packet.data(), static_cast<unsigned>(packet.size()));
            client->onMessageReceived(received);
            if (i % 100 == 0) drainReleasePool();  // a new frame
        }
    };
    atMost(state, "times their cipher and messages", timesAsLong(state, throughTheClient, cipherAndMessagesAlone), 1);
    drainReleasePool();
    setPlatform(nullptr);
}
BENCHMARK(packets)->Iterations(10);

// A frame in which nothing arrives and nothing waits to be sent: one system call.
static void idleFrame(benchmark::State& state) {
    struct Client : CCNetDelegate {
        void onMessageReceived(CCBuffer&) override {}
    };
    Quiet quiet;
    setPlatform(&quiet);
    DemoServer server;
    Ref<Client> client = make<Client>();
    client->setInetAddress(CCInetAddress(server.getHost().c_str(), static_cast<uint16_t>(server.getPort())));
    client->connect();
    while (!client->isConnected()) client->runSchedule(0);
    for (auto _ : state) client->runSchedule(0);
    client->disconnect();
    setPlatform(nullptr);
}
BENCHMARK(idleFrame);
