#pragma once

#include <netinet/in.h>

#include <cstdint>
#include <string>

struct HostAnswer;

// A server's IPv4 address and port, and the host text that they came from.
class CCInetAddress {
public:
    CCInetAddress() = default;
    CCInetAddress(const char* ip, uint16_t port);
    explicit CCInetAddress(const sockaddr* address);

    operator sockaddr*() { return reinterpret_cast<sockaddr*>(&address_); }
    operator const sockaddr*() const { return reinterpret_cast<const sockaddr*>(&address_); }
    unsigned getLength() const { return sizeof address_; }

    std::string getIp() const;
    void setIp(const char* ip);
    void setIp(uint32_t networkOrder) { address_.sin_addr.s_addr = networkOrder; }
    uint16_t getPort() const { return ntohs(address_.sin_port); }
    void setPort(uint16_t port) { address_.sin_port = htons(port); }
    std::string getHostAddress() const;  // "ip:port"

    const std::string& getHost() const { return host_; }
    // Looks the host up, at the first time only: answers are kept as long as the program runs. Waits for the name
    // service, unless the host is known or a number; HostLookup doesn't. Answers 0, or what went wrong: 1 not found,
    // 2 no address, 3 the name server failed, 4 try again later. The port stays.
    int setHost(const std::string& host);
    int setHost(const std::string& host, const HostAnswer& found);  // of the name service
    static bool isKnown(const std::string& host);

private:
    sockaddr_in address_{AF_INET, 0, {}, {}};
    std::string host_;
};

// Its IPv6 counterpart. Connections are made over IPv4 only, so it answers no address to connect to.
class CCInetAddress6 {
public:
    CCInetAddress6() = default;
    explicit CCInetAddress6(const sockaddr* address);

    operator sockaddr*() { return nullptr; }
    operator const sockaddr*() const { return nullptr; }
    unsigned getLength() const { return sizeof address_; }

    uint16_t getPort() const { return ntohs(address_.sin6_port); }
    void setPort(uint16_t port) { address_.sin6_port = htons(port); }
    std::string getIp() const;
    void setHost(const std::string& host);  // :: when it has no IPv6 address

private:
    sockaddr_in6 address_{AF_INET6, 0, 0, {}, 0};
    std::string host_;
};
