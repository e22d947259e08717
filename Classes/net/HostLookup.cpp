#include "Classes/net/HostLookup.h"

#include <netdb.h>
#include <sys/socket.h>

#include <thread>

static HostAnswer askNameService(const std::string& host) {
    const addrinfo wanted{.ai_family = AF_INET, .ai_socktype = SOCK_STREAM};
    addrinfo* found = nullptr;
    HostAnswer answer{.error = getaddrinfo(host.c_str(), nullptr, &wanted, &found)};
    if (found) answer.address = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
    if (found) freeaddrinfo(found);
    return answer;
}

static NameService service = askNameService;

NameService nameService() { return service; }
void setNameService(NameService replacement) { service = replacement ? replacement : askNameService; }

HostLookup::HostLookup(const std::string& host) : host_(host) {
    std::thread([reply = reply_, host, ask = service] {
        reply->answer = ask(host);
        reply->isThere = true;
    }).detach();
}
