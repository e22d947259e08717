/*
 * Runs a small HTTP server on the loopback address that answers from handlers set by path and
 * keeps each request it has read in full. One thread accepts connections, and each connection gets
 * a thread that reads one request, asks the handler, sends the answer and ends. An answer can be
 * slowed down, cut short or left hanging, to show a client a poor connection. Handlers, requests
 * and the list of connections are shared under one mutex. The destructor wakes and joins all
 * threads before it closes their sockets.
 */
#include "demo/server/HttpServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <list>
#include <mutex>
#include <stdexcept>
#include <thread>

struct HttpServer::State {
    int listener = -1;
    int port = 0;
    // Guards handlers, requests and peers. It isn't held while a handler runs or data is sent, so
    // a slow answer doesn't hold up the others.
    mutable std::mutex mutex;
    std::map<std::string, Handler> handlers;
    std::vector<Request> requests;
    // The socket stays open until the destructor has joined the thread, so its number can't be
    // reused for another connection while it is still listed here.
    struct Peer {
        int socket;
        std::thread thread;
    };
    std::list<Peer> peers;
    std::thread acceptor;

    // Appends up to 4096 bytes. False means that the peer has closed the connection or that
    // reading failed.
    static bool receiveMore(int socket, std::string& text) {
        char buffer[4096];
        ssize_t count = ::recv(socket, buffer, sizeof buffer, 0);
        if (count > 0) text.append(buffer, static_cast<std::size_t>(count));
        return count > 0;
    }
    static bool send(int socket, std::string_view text) {
        while (!text.empty()) {
            // The system may accept only part of the text, hence the loop. MSG_NOSIGNAL turns a
            // connection closed by the client into an error here, where a signal would end the
            // process.
            ssize_t count = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
            if (count <= 0) return false;
            text.remove_prefix(static_cast<std::size_t>(count));
        }
        return true;
    }

    static bool receive(int socket, Request& request) {
        std::string text;
        while (text.find("\r\n\r\n") == text.npos)
            if (!receiveMore(socket, text)) return false;
        std::size_t end = text.find("\r\n\r\n"), line = text.find("\r\n");
        // In "GET /a HTTP/1.1" the spaces are at 3 and 6, so the path is the 2 characters from 4.
        std::size_t space = text.find(' '), second = text.find(' ', space + 1);
        request.method = text.substr(0, space);
        request.path = text.substr(space + 1, second - space - 1);
        // Here line stands on the break before a header, and the last header's break is where the
        // blank line begins, which ends the loop. Values are read from two characters after the
        // colon, so one space is expected there.
        while (line < end) {
            std::size_t next = text.find("\r\n", line + 2), colon = text.find(':', line);
            std::string name = text.substr(line + 2, colon - line - 2);
            std::ranges::transform(name, name.begin(), [](unsigned char c) { return static_cast<char>(tolower(c)); });
            request.headers[name] = text.substr(colon + 2, next - colon - 2);
            line = next;
        }
        std::size_t length = 0;
        if (auto found = request.headers.find("content-length"); found != request.headers.end())
            length = std::stoul(found->second);
        // Such a client holds its body back until it gets this interim answer.
        if (request.headers.contains("expect")) send(socket, "HTTP/1.1 100 Continue\r\n\r\n");
        // The start of the body may have arrived together with the headers; only the rest is read
        // below.
        request.body = text.substr(end + 4);
        while (request.body.size() < length)
            if (!receiveMore(socket, request.body)) return false;
        return true;
    }

    void answer(int socket) {
        Request request;
        if (!receive(socket, request)) return;
        Handler handler = [](const Request&) { return Answer{.status = 404, .body = "<h1>Not found</h1>"}; };
        {
            std::lock_guard lock(mutex);
            requests.push_back(request);
            // The query isn't part of the key: "/a?x=1" finds the handler of "/a". The handler is
            // copied, so it can run after the lock is released.
            auto found = handlers.find(request.path.substr(0, request.path.find('?')));
            if (found != handlers.end()) handler = found->second;
        }
        Answer answer = handler(request);
        std::string head;
        auto range = request.headers.find("range"), version = request.headers.find("if-range");
        // With If-Range, a part is sent only if some header of the answer, such as its ETag, has
        // exactly that value. Otherwise the client holds another version and gets the whole body.
        const bool isOther =
            version != request.headers.end() && std::ranges::none_of(answer.headers, [&](const std::string& line) {
                return line.ends_with(": " + version->second);
            });
        if (range != request.headers.end() && !isOther && answer.knowsRanges && answer.status == 200) {
            std::size_t first = std::stoul(range->second.substr(sizeof "bytes=" - 1)), size = answer.body.size();
            answer.status = first < size ? 206 : 416;
            std::string sent = first < size ? std::to_string(first) + "-" + std::to_string(size - 1) : "*";
            head += "Content-Range: bytes " + sent + "/" + std::to_string(size) + "\r\n";
            answer.body = first < size ? answer.body.substr(first) : "no such range";
        }
        for (const auto& line : answer.headers) head += line + "\r\n";
        // Counts the body before any cut or stall, so the client can tell that bytes are missing.
        if (answer.tellsLength) head += "Content-Length: " + std::to_string(answer.body.size()) + "\r\n";
        send(socket, "HTTP/1.1 " + std::to_string(answer.status) + " X\r\nConnection: close\r\n" + head + "\r\n");
        if (request.method == "HEAD") return;
        auto body = std::string_view(answer.body).substr(0, std::min(answer.cutAfter, answer.stallAfter));
        constexpr int kSteps = 20;  // a second
        while (answer.bytesPerSecond && !body.empty()) {
            // At 1000 bytes a second this is 51 bytes every 50 ms. The added 1 keeps rates below
            // 20 from standing still.
            std::size_t step = std::min(answer.bytesPerSecond / kSteps + 1, body.size());
            if (!send(socket, body.substr(0, step))) return;
            body.remove_prefix(step);
            std::this_thread::sleep_for(std::chrono::milliseconds(1000 / kSteps));
        }
        send(socket, body);
        std::string rest;
        // After a stall the connection is kept open until the client leaves or the destructor
        // shuts the socket down.
        while (answer.stallAfter < answer.body.size() && receiveMore(socket, rest)) {
        }
    }

    void accept() {
        while (true) {
            int socket = ::accept(listener, nullptr, nullptr);
            // The destructor's shutdown of the listener makes accept fail, which ends this thread.
            if (socket < 0) return;
            std::lock_guard lock(mutex);
            peers.push_back({socket, std::thread([this, socket] {
                                 answer(socket);
                                 ::shutdown(socket, SHUT_RDWR);
                             })});
        }
    }
};

// The port is left at 0, so the system picks a free one and getsockname tells which. The acceptor
// starts last, when the listener is ready.
HttpServer::HttpServer() : state_(std::make_unique<State>()) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    state_->listener = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (::bind(state_->listener, reinterpret_cast<sockaddr*>(&address), size) || ::listen(state_->listener, 16) ||
        ::getsockname(state_->listener, reinterpret_cast<sockaddr*>(&address), &size))
        throw std::runtime_error("no loopback server");
    state_->port = ntohs(address.sin_port);
    state_->acceptor = std::thread([this] { state_->accept(); });
}

HttpServer::~HttpServer() {
    ::shutdown(state_->listener, SHUT_RDWR);
    // Joined first, so that no more peers are added. Then all sockets are shut down before the
    // first join, which wakes threads that are waiting to read or send.
    state_->acceptor.join();
    for (auto& peer : state_->peers) ::shutdown(peer.socket, SHUT_RDWR);
    for (auto& peer : state_->peers) {
        peer.thread.join();
        ::close(peer.socket);
    }
    ::close(state_->listener);
}

std::string HttpServer::url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(state_->port) + path;
}

// A second handler for the same path replaces the first. Handlers can be set while the server is
// running.
void HttpServer::serveBy(const std::string& path, Handler handler) {
    std::lock_guard lock(state_->mutex);
    state_->handlers[path] = std::move(handler);
}

std::vector<HttpServer::Request> HttpServer::requests() const {
    std::lock_guard lock(state_->mutex);
    return state_->requests;
}
