#include "Classes/net/CCInetAddress.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cstring>
#include <memory>

#include "Classes/net/CCNetDelegate.h"
#include "engine/base/Format.h"

using Found = std::unique_ptr<addrinfo, decltype(&freeaddrinfo)>;

// Null when the look-up fails; `error` then tells why.
static Found lookUp(const std::string& host, int family, int flags, int& error) {
    addrinfo wanted{};
    wanted.ai_family = family;
    wanted.ai_socktype = SOCK_STREAM;
    wanted.ai_flags = flags;
    addrinfo* found = nullptr;
    error = getaddrinfo(host.c_str(), nullptr, &wanted, &found);
    return {found, &freeaddrinfo};
}

CCInetAddress::CCInetAddress(const char* ip, uint16_t port) {
    setIp(ip);
    setPort(port);
}

CCInetAddress::CCInetAddress(const sockaddr* address) { std::memcpy(&address_, address, sizeof address_); }

std::string CCInetAddress::getIp() const {
    char text[INET_ADDRSTRLEN];
    return inet_ntop(AF_INET, &address_.sin_addr, text, sizeof text);
}

void CCInetAddress::setIp(const char* ip) { address_.sin_addr.s_addr = inet_addr(ip); }

std::string CCInetAddress::getHostAddress() const { return format("%s:%u", getIp(), getPort()); }

int CCInetAddress::setHost(const std::string& host) {
    host_ = host;
    if (std::string known = CCNetDelegate::getIPByURL(host); known != "0.0.0.0") {
        setIp(known.c_str());
        logLine("本地找到IP和端口的对应关系了  URL= %s， IP= %s", host, known);
        return 0;
    }

    int error;
    if (Found found = lookUp(host, AF_INET, 0, error)) {
        address_.sin_addr = reinterpret_cast<const sockaddr_in*>(found->ai_addr)->sin_addr;
        logLine("IP get succ： URL = %s, IP = %s", host, getIp());
        CCNetDelegate::setURLToIP(host, getIp());
        return 0;
    }

    int answer = 1;
    const char* reason = "The host was not found.";
    if (error == EAI_AGAIN) {
        answer = 4;
        reason = "The name server is temporarily unavailable.";
    } else if (error == EAI_FAIL) {
        answer = 3;
        reason = "A non-recoverable name server error occurred.";
    } else if (error == EAI_NODATA) {
        answer = 2;
        reason = "The name is valid but it has no address.";
    }
    writeLog(reason);
    writeLog("IP get faild");
    return answer;
}

CCInetAddress6::CCInetAddress6(const sockaddr* address) { std::memcpy(&address_, address, sizeof(sockaddr)); }

std::string CCInetAddress6::getIp() const {
    char text[INET6_ADDRSTRLEN];
    return inet_ntop(AF_INET6, &address_.sin6_addr, text, sizeof text);
}

void CCInetAddress6::setHost(const std::string& host) {
    if (host == host_) return;
    host_ = host;
    address_.sin6_addr = {};
    logLine("host Name = %s", host);

    int error;
    Found found = lookUp(host, AF_INET6, AI_V4MAPPED, error);
    for (const addrinfo* entry = found.get(); entry; entry = entry->ai_next) {
        logLine("当前的网络状态 %d", entry->ai_family);
        address_.sin6_addr = reinterpret_cast<const sockaddr_in6*>(entry->ai_addr)->sin6_addr;
        logLine("RRRRR:%s", getIp());
    }
    logLine("IPv6 host = %s", getIp());
    if (!found) writeLog("IPv6地址解析失败！！！！！");
}
