#pragma once

#include <ctime>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "demo/server/PlayerState.h"

namespace onlineproto {
class sc_enter_srv;
}

// In seconds since 1970, by the game's own clock: a test that plays an hour has played it here too.
uint32_t serverTime();
std::tm serverDate();
void setServerAhead(int seconds);  // of the device's clock
constexpr uint32_t kDay = 86'400;

// One client's connection, as the answers see it.
class Session {
public:
    virtual ~Session() = default;

    PlayerState& player;
    const std::string host;  // where players of the online server connect to
    const uint32_t port;
    const std::string& token;  // what an account login hands out
    bool entered = false;      // on the online server

    // Unasked for. What an answer pushes arrives ahead of its reply.
    template <class Message>
    void push(int cmd, const Message& message) {
        pushBytes(cmd, message.SerializePartialAsString());
    }
    // Common data, pushed as a reply of this kind (the client's COMMONDATA_TYPE).
    void setData(uint32_t key, uint32_t value, uint32_t kind = 0);
    void pushData(const std::vector<uint32_t>& keys, uint32_t kind = 0);

    // Later by the game's clock, unless the connection has ended; with 0 right behind the reply.
    using Deed = std::function<void(Session&)>;
    virtual void after(float seconds, Deed deed) = 0;

protected:
    Session(PlayerState& player, std::string host, uint32_t port, const std::string& token)
        : player(player), host(std::move(host)), port(port), token(token) {}
    virtual void pushBytes(int cmd, const std::string& body) = 0;
};

template <class Message>
Message parseMessage(const std::string& body) {
    Message message;
    message.ParsePartialFromString(body);
    return message;
}

// How the server answers, one row a command. An answer reads the request, changes the player and fills the reply:
//
//   int buy(Session& session, const cs_buy_product& request, sc_buy_product& reply) { …  return 0; }
//   const Answers answers{{cmd::kBuyProduct, buy}, …};
//
// It returns the result code; with one other than 0 the reply travels empty. Without a reply as third argument none is
// sent. A command that serves several features has a row for each `type` of its request: {cmd::kTakeReward,
// kAchievement, claim}. A second row for the same requests ends the program at its start.
class Answers {
public:
    struct Answer {
        int ret = 0;
        std::string body;
        bool sent = true;
    };

    struct Row {
        int cmd;
        std::function<Answer(Session&, const std::string& request)> answer;
        std::optional<uint32_t> type;
        uint32_t (*typeOf)(const std::string& request) = nullptr;

        template <class Request, class Reply>
        Row(int cmd, int (*function)(Session&, const Request&, Reply&))
            : cmd(cmd), answer([function](Session& session, const std::string& body) {
                  Reply reply;
                  int ret = function(session, parseMessage<Request>(body), reply);
                  return Answer{ret, ret ? std::string() : reply.SerializePartialAsString(), true};
              }) {}
        template <class Request, class Reply>
        Row(int cmd, uint32_t onlyType, int (*function)(Session&, const Request&, Reply&)) : Row(cmd, function) {
            type = onlyType;
            typeOf = [](const std::string& body) -> uint32_t { return parseMessage<Request>(body).type(); };
        }
        template <class Request>
        Row(int cmd, void (*function)(Session&, const Request&))
            : cmd(cmd), answer([function](Session& session, const std::string& body) {
                  function(session, parseMessage<Request>(body));
                  return Answer{0, {}, false};
              }) {}
    };

    Answers(std::initializer_list<Row> rows);
    static std::optional<Answer> answer(Session& session, int cmd, const std::string& request);  // none without a row
};

// What a feature does when a command, also another feature's, has succeeded: count it towards a task, say. It runs
// ahead of the reply, and any number of features may wait for one command.
//
//   const Afterwards counters{{cmd::kGradeMission, countMission}, {cmd::kDuel, countDuel}};
class Afterwards {
public:
    struct Row {
        int cmd;
        std::function<void(Session&, const std::string& request)> notice;

        Row(int cmd, Session::Deed deed)
            : cmd(cmd), notice([deed](Session& session, const std::string&) { deed(session); }) {}
        template <class Request>
        Row(int cmd, void (*function)(Session&, const Request&))
            : cmd(cmd), notice([function](Session& session, const std::string& body) {
                  function(session, parseMessage<Request>(body));
              }) {}
    };
    Afterwards(std::initializer_list<Row> rows);
};

// What a feature tells a player who enters: in the reply 1000 itself, or by pushes right behind it.
//
//   const AtLogin counters{[](Session& session) { session.pushData({kFreeDraws}); }};
class AtLogin {
public:
    using Addition = std::function<void(Session&, onlineproto::sc_enter_srv& reply)>;
    explicit AtLogin(Addition addition);
    explicit AtLogin(Session::Deed pushes);
    static void run(Session& session, onlineproto::sc_enter_srv& reply);
};
