#include "Classes/net/CCInetAddress.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cstring>
#include <memory>

#include "Classes/net/CCNetDelegate.h"
#include "Classes/net/HostLookup.h"
#include "engine/base/Format.h"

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

bool CCInetAddress::isKnown(const std::string& host) {
    in_addr number;
    return CCNetDelegate::getIPByURL(host) != "0.0.0.0" || inet_aton(host.c_str(), &number);
}

int CCInetAddress::setHost(const std::string& host) {
    const std::string known = CCNetDelegate::getIPByURL(host);
    if (known == "0.0.0.0") return setHost(host, nameService()(host));
    host_ = host;
    setIp(known.c_str());
    logLine("本地找到IP和端口的对应关系了  URL= %s， IP= %s", host, known);
    return 0;
}

int CCInetAddress::setHost(const std::string& host, const HostAnswer& found) {
    host_ = host;
    if (!found.error) {
        address_.sin_addr = found.address;
        logLine("IP get succ： URL = %s, IP = %s", host, getIp());
        CCNetDelegate::setURLToIP(host, getIp());
        return 0;
    }

    int answer = 1;
    const char* reason = "The host was not found.";
    if (found.error == EAI_AGAIN) {
        answer = 4;
        reason = "The name server is temporarily unavailable.";
    } else if (found.error == EAI_FAIL) {
        answer = 3;
        reason = "A non-recoverable name server error occurred.";
    } else if (found.error == EAI_NODATA) {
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

    const addrinfo wanted{.ai_flags = AI_V4MAPPED, .ai_family = AF_INET6, .ai_socktype = SOCK_STREAM};
    addrinfo* first = nullptr;
    getaddrinfo(host.c_str(), nullptr, &wanted, &first);
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> found(first, &freeaddrinfo);
    for (const addrinfo* entry = first; entry; entry = entry->ai_next) {
        logLine("当前的网络状态 %d", entry->ai_family);
        address_.sin6_addr = reinterpret_cast<const sockaddr_in6*>(entry->ai_addr)->sin6_addr;
        logLine("RRRRR:%s", getIp());
    }
    logLine("IPv6 host = %s", getIp());
    if (!found) writeLog("IPv6地址解析失败！！！！！");
}
