#pragma once

#include <netinet/in.h>

#include <atomic>
#include <memory>
#include <string>

// What the name service says of a host.
struct HostAnswer {
    int error = 0;  // as getaddrinfo() tells it
    in_addr address{};
};

// Asks, and waits for the answer. From any thread.
using NameService = HostAnswer (*)(const std::string& host);
NameService nameService();
void setNameService(NameService replacement);  // null brings the real one back

// A question to the name service that nobody waits for: a silent one takes half a minute. Who no longer wants the
// answer drops this; the thread that asks ends by itself.
class HostLookup {
public:
    explicit HostLookup(const std::string& host);

    const std::string& getHost() const { return host_; }
    const HostAnswer* getAnswer() const { return reply_->isThere ? &reply_->answer : nullptr; }  // null: not yet

private:
    struct Reply {
        std::atomic<bool> isThere = false;
        HostAnswer answer;
    };

    std::string host_;
    std::shared_ptr<Reply> reply_ = std::make_shared<Reply>();
};
