#pragma once

#include <string>

#include "Classes/net/CCInetAddress.h"

enum class CCSocketStatus {
    Closed,  // never opened, or a read or write failed
    Connected,
    Connecting,
    Disconnected,  // by us, or because connecting took too long
    Failed,        // could not connect
};

// One TCP socket that never waits.
class CCSocket {
public:
    CCSocket() = default;
    ~CCSocket() { ccClose(); }
    CCSocket(const CCSocket&) = delete;
    CCSocket& operator=(const CCSocket&) = delete;

    bool ccInit();
    bool ccConnect();                // begins; ccIsConnected() tells the outcome
    CCSocketStatus ccIsConnected();  // Connected, Connecting or Failed
    bool ccIsReadable();
    bool ccIsWritable();
    // How many bytes; 0 when the peer has closed, −1 after an error, kNothingYet when it would have to wait.
    int ccRead(char* buffer, int size);
    int ccWrite(const char* data, int size);
    int ccDisconnect();  // closes, and says so in the error text; −1 when there was no socket
    void ccClose();

    void setInetAddress(const CCInetAddress& address);
    const CCInetAddress& getInetAddress() const { return address_; }

    // What went wrong last.
    const std::string& getErrorInfo() const { return error_; }
    void setErrorInfoStr(const std::string& text) { error_ = text; }
    void setErrorInfo(int result, int error);  // also reported to the scripts

    static constexpr int kNothingYet = -2;

private:
    bool fail(const char* reason);
    bool isReady(short events);

    int handle_ = -1;
    CCInetAddress address_;
    CCInetAddress6 address6_;
    std::string error_;
};
