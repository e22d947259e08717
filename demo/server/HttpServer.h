#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// A web server on loopback that can be told to misbehave.
//
//   HttpServer server;
//   server.serve("/a.zpk", {.body = content, .cutAfter = 1000});
//   download(server.url("/a.zpk"));
class HttpServer {
public:
    struct Request {
        std::string method;
        std::string path;                            // with its query
        std::map<std::string, std::string> headers;  // names in lower case
        std::string body;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::vector<std::string> headers;  // whole lines
        bool knowsRanges = true;
        bool tellsLength = true;
        std::size_t cutAfter = SIZE_MAX;    // hangs up after so many bytes of the body
        std::size_t bytesPerSecond = 0;     // 0: as fast as it goes
        std::size_t stallAfter = SIZE_MAX;  // sends no more after so many, and doesn't hang up
    };
    using Handler = std::function<Answer(const Request&)>;  // on a thread of the server

    HttpServer();
    ~HttpServer();

    std::string url(const std::string& path) const;
    void serveBy(const std::string& path, Handler handler);  // whatever the query
    void serve(const std::string& path, const Answer& answer) {
        serveBy(path, [answer](const Request&) { return answer; });
    }
    std::vector<Request> requests() const;  // all until now

private:
    struct State;
    std::unique_ptr<State> state_;
};
