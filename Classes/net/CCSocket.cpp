#include "Classes/net/CCSocket.h"

#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <cerrno>

#include "Classes/core/scripts/NativeChannelManager.h"
#include "engine/base/Format.h"

bool CCSocket::fail(const char* reason) {
    error_ = reason;
    ccClose();
    return false;
}

bool CCSocket::ccInit() {
    ccClose();
    handle_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (handle_ < 0) return fail("create socket failed");
    if (fcntl(handle_, F_SETFL, fcntl(handle_, F_GETFL) | O_NONBLOCK) < 0) return fail("set unblocking failed");
    int on = 1;
    if (setsockopt(handle_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on) < 0) return fail("set nodelay failed");
    timeval limit{3, 0};
    setsockopt(handle_, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof limit);
    setsockopt(handle_, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    return true;
}

bool CCSocket::ccConnect() {
    if (!ccInit()) return false;
    writeLog("connect with ipv4");
    int result = connect(handle_, address_, address_.getLength());
    if (result == 0) {
        writeLog("connect create");
        return true;
    }
    if (errno == EAGAIN || errno == EINPROGRESS) {
        writeLog("connect create with EINPROGRESS or EAGAIN ");
        return true;
    }
    setErrorInfo(result, errno);
    return false;
}

CCSocketStatus CCSocket::ccIsConnected() {
    if (!ccIsWritable()) return CCSocketStatus::Connecting;
    int pending = 0;
    socklen_t size = sizeof pending;
    bool read = getsockopt(handle_, SOL_SOCKET, SO_ERROR, &pending, &size) == 0;
    // Another error shows itself at the first read.
    if (!read || pending == ETIMEDOUT || pending == ECONNREFUSED) {
        writeLog("connect failed");
        setErrorInfo(-1, pending);
        return CCSocketStatus::Failed;
    }
    writeLog("connect succ");
    return CCSocketStatus::Connected;
}

bool CCSocket::isReady(short events) {
    pollfd state{handle_, events, 0};
    return handle_ >= 0 && poll(&state, 1, 0) > 0;
}

bool CCSocket::ccIsReadable() { return isReady(POLLIN); }
bool CCSocket::ccIsWritable() { return isReady(POLLOUT); }

static int answer(ssize_t count) {
    if (count >= 0) return static_cast<int>(count);
    return errno == EAGAIN || errno == EINTR ? CCSocket::kNothingYet : -1;
}

int CCSocket::ccRead(char* buffer, int size) {
    return handle_ < 0 ? -1 : answer(recv(handle_, buffer, static_cast<std::size_t>(size), 0));
}

int CCSocket::ccWrite(const char* data, int size) {
    return handle_ < 0 ? -1 : answer(send(handle_, data, static_cast<std::size_t>(size), MSG_NOSIGNAL));
}

int CCSocket::ccDisconnect() {
    if (handle_ < 0) return -1;
    error_ = "ccDisconnect";
    ccClose();
    return 0;
}

void CCSocket::ccClose() {
    if (handle_ >= 0) ::close(handle_);
    handle_ = -1;
}

void CCSocket::setInetAddress(const CCInetAddress& address) {
    address_ = address;
    address6_.setPort(address.getPort());
}

void CCSocket::setErrorInfo(int result, int error) {
    error_ = format("nRet=%d,errno=%d", result, error);
    NativeChannelManager::reportNetwork(error_);
}
