#include "demo/server/DemoServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <deque>
#include <set>
#include <stdexcept>
#include <thread>
#include <utility>

#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Session.h"
#include "Classes/net/cmd/Town.h"
#include "demo/server/Answers.h"
#include "demo/server/Wire.h"
#include "engine/base/Platform.h"
#include "engine/io/Settings.h"

namespace {

constexpr int kInvalidSession = 6;

// Bytes on their way. None overtake others, even when the line becomes faster.
struct Travelling {
    std::deque<std::pair<int64_t, std::string>> parts;  // by the millisecond in which they arrive

    void depart(std::string bytes, float seconds) {
        const int64_t due = platform().milliseconds() + static_cast<int64_t>(seconds * 1000);
        if (!bytes.empty()) parts.emplace_back(due, std::move(bytes));
    }
    std::string arrive(bool all = false) {
        std::string bytes;
        for (; !parts.empty() && (all || parts.front().first <= platform().milliseconds()); parts.pop_front())
            bytes += parts.front().second;
        return bytes;
    }
};

struct Connection : Session {
    Connection(int handle, PlayerState& player, std::string host, uint32_t port, const std::string& token,
               const Wire& wire)
        : Session(player, std::move(host), port, token), handle(handle), wire(wire) {}
    ~Connection() override {
        shutdown(handle, SHUT_RDWR);  // at once, although the thread may still be waiting for it
        ::close(handle);
    }

    void pushBytes(int cmd, const std::string& body) override { out += wire.pack({0, cmd, 0, body}); }
    void after(float seconds, Deed deed) override {
        deeds.emplace(platform().milliseconds() + static_cast<int64_t>(seconds * 1000), std::move(deed));
    }
    void doWhatIsDue() {
        while (!deeds.empty() && deeds.begin()->first <= platform().milliseconds())
            deeds.extract(deeds.begin()).mapped()(*this);
    }

    bool awaitsTime() const { return !deeds.empty() || !requests.parts.empty() || !replies.parts.empty(); }

    int handle;
    const Wire& wire;
    Travelling requests, replies;
    std::string in, out, sending;        // `out` has yet to depart; `sending` is there, as soon as the client reads it
    std::multimap<int64_t, Deed> deeds;  // by the millisecond
    std::vector<WirePacket> delayed;
};

// What is laid down for this command, or else for any.
auto findFor(auto& rules, const Connection& connection, int cmd) {
    constexpr int kLeaving[] = {cmd::kLeaveServer, cmd::kLeaveHome, cmd::kLeaveCourtyard, cmd::kLeaveTown};
    auto own = rules.find(cmd);
    const bool isAny = connection.entered && !std::ranges::count(kLeaving, cmd);
    return own == rules.end() && isAny ? rules.find(DemoServer::kAnyCommand) : own;
}

uint32_t mask(const char* setting) {
    return static_cast<uint32_t>(std::strtoul(Settings::get().text(setting).c_str(), nullptr, 0));
}

}  // namespace

struct DemoServer::State {
    mutable std::recursive_mutex mutex;  // guards all below but the thread
    int listener = -1;                   // none while the server is stopped …
    int place = -1;                      // … and this one, which never listens, keeps the port
    int port = 0;
    int wakeUp = eventfd(0, EFD_NONBLOCK);
    bool ending = false;
    std::thread thread;

    Wire wire;
    std::string token;
    PlayerState player;
    std::vector<std::unique_ptr<Connection>> connections;
    int accepted = 0;
    std::string onlineHost;
    int onlinePort = 0;

    std::vector<Request> requests;
    std::string complaints;
    std::map<int, Answers::Answer> fixedAnswers;
    std::set<int> delayedCommands, fatalCommands;

    float latency = 0;
    bool silent = false;
    bool paused = false;
    int pieceSize = 0;
    int bytesLeft = -1;

    void wake() { eventfd_write(wakeUp, 1); }
    int bindSocket();
    void run();
    void serveAll();
    void accept();
    bool serve(Connection& connection);
    void answer(Connection& connection, const WirePacket& request);
    bool write(Connection& connection);
};

DemoServer::DemoServer() : state_(std::make_unique<State>()) {
    State& s = *state_;
    s.wire.checksumMask1 = mask("cipher.c1");
    s.wire.checksumMask2 = mask("cipher.c2");
    setEnciphering(true);  // if there is a key
    s.token = Settings::get().text("login.session");

    setPlayer("new");
    s.place = s.bindSocket();
    sendPlayersTo(*this);
    start();
    s.thread = std::thread([&s] { s.run(); });
}

DemoServer::~DemoServer() {
    {
        std::lock_guard lock(state_->mutex);
        state_->ending = true;
    }
    state_->wake();
    state_->thread.join();
    for (int handle : {state_->listener, state_->place, state_->wakeUp}) ::close(handle);
}

// To the port that it had before, or to a free one.
int DemoServer::State::bindSocket() {
    int handle = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{AF_INET, htons(static_cast<uint16_t>(port)), {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof address;
    auto* anyAddress = reinterpret_cast<sockaddr*>(&address);
    if (bind(handle, anyAddress, size) || getsockname(handle, anyAddress, &size))
        throw std::runtime_error("the demo server found no port");
    port = ntohs(address.sin_port);
    return handle;
}

void DemoServer::State::run() {
    std::vector<pollfd> watched;
    for (;;) {
        int patience = -1;  // in milliseconds; the game's clock can only be watched
        {
            std::lock_guard lock(mutex);
            if (ending) return;
            watched = {{wakeUp, POLLIN, 0}, {listener, POLLIN, 0}};
            for (const auto& connection : connections) {
                int events = paused ? 0 : connection->sending.empty() ? POLLIN : POLLIN | POLLOUT;
                watched.push_back({paused ? -1 : connection->handle, static_cast<short>(events), 0});
                if (connection->awaitsTime()) patience = 2;
            }
        }
        poll(watched.data(), watched.size(), patience);

        // Others may have opened and closed connections meanwhile, so each is simply tried.
        std::unique_lock lock(mutex);
        eventfd_t ignored;
        eventfd_read(wakeUp, &ignored);
        serveAll();
        if (pieceSize > 0) {
            lock.unlock();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    }
}

void DemoServer::State::serveAll() {
    accept();
    if (paused) return;
    std::erase_if(connections, [this](auto& connection) { return !serve(*connection) || !write(*connection); });
}

void DemoServer::State::accept() {
    int handle = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (handle < 0) return;
    int on = 1;
    setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    connections.push_back(std::make_unique<Connection>(handle, player, onlineHost, onlinePort, token, wire));
    ++accepted;
}

// False when the connection is over.
bool DemoServer::State::serve(Connection& connection) {
    connection.doWhatIsDue();
    char bytes[65'536];
    ssize_t count = recv(connection.handle, bytes, sizeof bytes, 0);
    const bool left = count == 0 || (count < 0 && errno != EAGAIN);
    if (count > 0) connection.requests.depart({bytes, static_cast<std::size_t>(count)}, latency);
    connection.in += connection.requests.arrive(left);  // what the client sent before it left counts
    try {
        while (auto packet = wire.take(connection.in)) {
            requests.push_back({packet->seq, packet->cmd, packet->body});
            if (findFor(fatalCommands, connection, packet->cmd) != fatalCommands.end()) return false;
            if (!silent) answer(connection, *packet);
        }
    } catch (const std::runtime_error& error) {
        complaints += error.what() + std::string("\n");
        return false;
    }
    if (count == 0 && !connection.in.empty()) complaints += "the connection ended in the middle of a packet\n";
    return !left;
}

void DemoServer::State::answer(Connection& connection, const WirePacket& request) {
    if (findFor(delayedCommands, connection, request.cmd) != delayedCommands.end())
        return connection.delayed.push_back(request);
    EachDay::keepUp(player);
    Answers::Answer reply;
    if (auto fixed = findFor(fixedAnswers, connection, request.cmd); fixed != fixedAnswers.end()) {
        reply = fixed->second;
    } else if (request.cmd > cmd::kEnterServer && request.cmd != cmd::kRelogin && !connection.entered) {
        reply.ret = kInvalidSession;
    } else if (auto known = Answers::answer(connection, request.cmd, request.body)) {
        reply = std::move(*known);
    } else {
        complaints += "nobody answers command " + std::to_string(request.cmd) + "\n";
        return;
    }
    if (reply.sent) connection.out += wire.pack({request.seq, request.cmd, reply.ret, reply.body});
    connection.doWhatIsDue();
}

bool DemoServer::State::write(Connection& connection) {
    connection.replies.depart(std::exchange(connection.out, {}), latency);
    connection.sending += connection.replies.arrive();
    std::size_t size = connection.sending.size();
    if (pieceSize > 0) size = std::min(size, static_cast<std::size_t>(pieceSize));
    if (bytesLeft >= 0) size = std::min(size, static_cast<std::size_t>(bytesLeft));
    if (size == 0) return true;
    ssize_t count = send(connection.handle, connection.sending.data(), size, MSG_NOSIGNAL);
    if (count < 0) return errno == EAGAIN;
    connection.sending.erase(0, static_cast<std::size_t>(count));
    if (bytesLeft > 0 && (bytesLeft -= static_cast<int>(count)) == 0) {
        bytesLeft = -1;
        return false;
    }
    return true;
}

int DemoServer::getPort() const { return state_->port; }

void DemoServer::tellSettings() const {
    Settings::get().set("login.host", getHost());
    Settings::get().set("login.port", std::to_string(getPort()));
}

DemoServer::Player DemoServer::player() { return {state_->mutex, state_->player}; }

bool DemoServer::setPlayer(const std::string& name) {
    auto named = PlayerState::named(name);
    if (named) *player() = std::move(*named);
    return named.has_value();
}

std::vector<DemoServer::Request> DemoServer::requests(std::size_t from) const {
    std::lock_guard lock(state_->mutex);
    return {state_->requests.begin() + static_cast<std::ptrdiff_t>(from), state_->requests.end()};
}

std::size_t DemoServer::requestCount() const {
    std::lock_guard lock(state_->mutex);
    return state_->requests.size();
}

void DemoServer::catchUp() {
    std::lock_guard lock(state_->mutex);
    std::size_t before = state_->connections.size();
    state_->serveAll();
    if (state_->connections.size() != before) state_->wake();  // the thread has others to watch now
}

int DemoServer::received(int cmd) const {
    std::lock_guard lock(state_->mutex);
    return static_cast<int>(std::ranges::count(state_->requests, cmd, &Request::cmd));
}

std::string DemoServer::lastBody(int cmd) const {
    std::lock_guard lock(state_->mutex);
    auto found = std::find_if(state_->requests.rbegin(), state_->requests.rend(),
                              [cmd](const Request& request) { return request.cmd == cmd; });
    return found == state_->requests.rend() ? std::string() : found->body;
}

std::string DemoServer::getComplaints() const {
    std::lock_guard lock(state_->mutex);
    return state_->complaints;
}

int DemoServer::connections() const {
    std::lock_guard lock(state_->mutex);
    return state_->accepted;
}

std::string DemoServer::pack(int cmd, int ret, const std::string& body) const {
    std::lock_guard lock(state_->mutex);
    return state_->wire.pack({0, cmd, ret, body});
}

void DemoServer::push(int cmd, int ret, const std::string& body) { sendBytes(pack(cmd, ret, body)); }

void DemoServer::setData(uint32_t key, uint32_t value, uint32_t kind) {
    player()->commonData[key] = value;
    act([=](Session& session) { session.pushData({key}, kind); });
}

void DemoServer::act(const std::function<void(Session&)>& deed) {
    std::lock_guard lock(state_->mutex);
    for (auto& connection : state_->connections)
        if (connection->entered) deed(*connection);
    state_->wake();
}

void DemoServer::sendBytes(const std::string& bytes) {
    std::lock_guard lock(state_->mutex);
    for (auto& connection : state_->connections) connection->out += bytes;
    state_->wake();
}

void DemoServer::answerWith(int cmd, int ret, const std::string& body) {
    std::lock_guard lock(state_->mutex);
    state_->fixedAnswers[cmd] = {ret, body, true};
}

void DemoServer::delay(int cmd) {
    std::lock_guard lock(state_->mutex);
    state_->delayedCommands.insert(cmd);
}

void DemoServer::hangUpOn(int cmd) {
    std::lock_guard lock(state_->mutex);
    state_->fatalCommands.insert(cmd);
}

void DemoServer::behave(int cmd) {
    std::lock_guard lock(state_->mutex);
    state_->fixedAnswers.erase(cmd);
    state_->fatalCommands.erase(cmd);
    state_->delayedCommands.erase(cmd);
    for (auto& connection : state_->connections)
        for (const WirePacket& request : std::exchange(connection->delayed, {})) state_->answer(*connection, request);
    state_->wake();
}

void DemoServer::sendPlayersTo(const DemoServer& other) {
    std::lock_guard lock(state_->mutex);
    state_->onlineHost = other.getHost();
    state_->onlinePort = other.getPort();
}

void DemoServer::setEnciphering(bool enciphers) {
    std::lock_guard lock(state_->mutex);
    state_->wire.key = enciphers ? Settings::get().text("cipher.key") : "";
}

void DemoServer::start() {
    std::lock_guard lock(state_->mutex);
    if (state_->listener < 0) state_->listener = state_->bindSocket();
    listen(state_->listener, SOMAXCONN);
    state_->wake();
}

void DemoServer::stop() {
    std::lock_guard lock(state_->mutex);
    shutdown(state_->listener, SHUT_RDWR);  // at once, as above
    ::close(std::exchange(state_->listener, -1));
    hangUp();
}

void DemoServer::hangUp() {
    std::lock_guard lock(state_->mutex);
    state_->connections.clear();
    state_->wake();
}

void DemoServer::setLatency(float seconds) {
    std::lock_guard lock(state_->mutex);
    state_->latency = seconds;
}

void DemoServer::setSilent(bool silent) {
    std::lock_guard lock(state_->mutex);
    state_->silent = silent;
}

void DemoServer::setPaused(bool paused) {
    std::lock_guard lock(state_->mutex);
    state_->paused = paused;
    state_->wake();
}

void DemoServer::setPieceSize(int bytes) {
    std::lock_guard lock(state_->mutex);
    state_->pieceSize = bytes;
}

void DemoServer::stopAfter(int bytes) {
    std::lock_guard lock(state_->mutex);
    state_->bytesLeft = bytes;
}
