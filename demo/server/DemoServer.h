#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

class Session;
struct PlayerState;

// The game server that the demo and the tests play against: on loopback, in a thread of its own, for one player at a
// time. It takes the part of the login server and of the online server at once. What it answers stands in the features'
// folders: see Answers.h.
//
// All of this may be called from any thread.
class DemoServer {
public:
    DemoServer();  // listens at once, on a port that is free
    ~DemoServer();
    int getPort() const;
    std::string getHost() const { return "127.0.0.1"; }
    void tellSettings() const;  // makes it the one where players log in

    // The player's state, locked as long as the answer lives:  server.player()->money = 0;
    class Player {
    public:
        PlayerState* operator->() const { return state_; }
        PlayerState& operator*() const { return *state_; }

    private:
        friend DemoServer;
        Player(std::recursive_mutex& mutex, PlayerState& state) : lock_(mutex), state_(&state) {}
        std::unique_lock<std::recursive_mutex> lock_;
        PlayerState* state_;
    };
    Player player();
    // It begins with "new". False for a name that PlayerState::named doesn't know.
    bool setPlayer(const std::string& name);

    // What clients have sent, in order. Bodies are in clear.
    struct Request {
        int seq, cmd;
        std::string body;
    };
    std::vector<Request> requests(std::size_t from = 0) const;
    std::size_t requestCount() const;
    int received(int cmd) const;  // how many of them
    template <class Message>
    Message last(int cmd) const {  // the latest of a command
        Message message;
        message.ParsePartialFromString(lastBody(cmd));
        return message;
    }
    std::string getComplaints() const;  // what no client should have sent: broken packets, wrong checksums

    // Reads and answers at once what its thread hasn't got to yet.
    void catchUp();

    // To all clients, unasked for.
    template <class Message>
    void push(int cmd, const Message& message) {
        push(cmd, 0, message.SerializePartialAsString());
    }
    void push(int cmd, int ret, const std::string& body);
    void setData(uint32_t key, uint32_t value, uint32_t kind = 0);  // common data: kept, and pushed
    void act(const std::function<void(Session&)>& deed);  // for each client that has entered, as an answer would
    void sendBytes(const std::string& bytes);             // as they stand
    std::string pack(int cmd, int ret, const std::string& body) const;

    // From now on a command is answered with this result code, or with this reply.
    static constexpr int kAnyCommand = -1;  // here and below: all that a player sends who has entered, but to leave
    void answerWith(int cmd, int ret) { answerWith(cmd, ret, {}); }
    template <class Message>
    void answerWith(int cmd, const Message& message) {
        answerWith(cmd, 0, message.SerializePartialAsString());
    }
    void answerWith(int cmd, int ret, const std::string& body);
    void refuse(int cmd, int ret = 1) { answerWith(cmd, ret); }
    void delay(int cmd);     // its requests wait, while others are answered
    void hangUpOn(int cmd);  // its request ends the connection, unanswered
    void behave(int cmd);    // ends all of these; what has waited is answered

    // Where reply 3 sends players to; itself unless told otherwise.
    void sendPlayersTo(const DemoServer& other);
    // Whether the online commands travel enciphered; the client has a switch of its own.
    void setEnciphering(bool enciphers);

    // Faults.
    void stop();                   // ends all connections and refuses new ones …
    void start();                  // … until this, on the same port
    void hangUp();                 // ends all connections, with all that is under way on them
    void setLatency(float);        // seconds that requests and replies travel, each by the game's clock
    void setSilent(bool silent);   // takes requests and answers none
    void setPaused(bool paused);   // neither reads nor writes
    void setPieceSize(int bytes);  // writes at most so many at once, with a pause after them; 0: all at once
    void stopAfter(int bytes);     // writes so many more bytes, then ends the connection; below 0: never
    int connections() const;       // so far

private:
    std::string lastBody(int cmd) const;
    struct State;
    std::unique_ptr<State> state_;
};
