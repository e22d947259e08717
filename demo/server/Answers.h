#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <type_traits>

#include "demo/server/PlayerState.h"

// One client's connection, as the answers see it.
class Session {
public:
    virtual ~Session() = default;

    PlayerState& player;
    const std::string host;  // where players of the online server connect to
    const uint32_t port;
    const std::string& token;  // what an account login hands out
    bool entered = false;      // on the online server

    // Unasked for: a push.
    template <class Message>
    void push(int cmd, const Message& message) {
        pushBytes(cmd, message.SerializePartialAsString());
    }

protected:
    Session(PlayerState& player, std::string host, uint32_t port, const std::string& token)
        : player(player), host(std::move(host)), port(port), token(token) {}
    virtual void pushBytes(int cmd, const std::string& body) = 0;
};

// How the server answers, one line a command. An answer reads the request, changes the player and fills the reply:
//
//   static int buy(Session& session, const cs_buy_product& request, sc_buy_product& reply) { …  return 0; }
//   static const Answers shop{{1005, buy}, …};
//
// It returns the result code; with one other than 0 the reply travels empty. Without a reply as third argument none is
// sent.
class Answers {
public:
    struct Answer {
        int ret = 0;
        std::string body;
        bool sent = true;
    };
    using Function = std::function<Answer(Session&, const std::string& request)>;

    struct Row {
        int cmd;
        Function answer;

        template <class Request, class Reply>
        Row(int cmd, int (*function)(Session&, const Request&, Reply&))
            : cmd(cmd), answer([function](Session& session, const std::string& body) {
                  Request request;
                  Reply reply;
                  request.ParsePartialFromString(body);
                  int ret = function(session, request, reply);
                  return Answer{ret, ret ? std::string() : reply.SerializePartialAsString(), true};
              }) {}
        template <class Request>
        Row(int cmd, void (*function)(Session&, const Request&))
            : cmd(cmd), answer([function](Session& session, const std::string& body) {
                  Request request;
                  request.ParsePartialFromString(body);
                  function(session, request);
                  return Answer{0, {}, false};
              }) {}
    };

    Answers(std::initializer_list<Row> rows) {
        for (const Row& row : rows) all()[row.cmd] = row.answer;
    }
    static std::map<int, Function>& all() {
        static std::map<int, Function> answers;
        return answers;
    }
};
