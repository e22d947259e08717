#pragma once

#include <string>
#include <vector>

#include "demo/server/HttpServer.h"

// An update server on loopback. What it serves can be overridden path by path, with faults.
//
//   UpdateServer server;
//   server.offer("1.0.1", "a.zpk", content);
//   Settings::get().set("update.address", server.getAddress());
class UpdateServer : public HttpServer {
public:
    UpdateServer();
    std::string getAddress() const { return url("/"); }
    const std::string& getList() const { return list_; }

    // A file that came with this version, which is the server's from now on.
    void offer(const std::string& version, const std::string& name, const Answer& answer);
    void offer(const std::string& version, const std::string& name, const std::string& content) {
        offer(version, name, Answer{.body = content});
    }
    void retire(const std::string& version, const std::string& name);
    // A line of the list as it stands.
    void addLine(const std::string& version, const std::string& line);

private:
    std::string list_;
};
