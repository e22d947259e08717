#pragma once

#include <string>

#include "Classes/net/PacketHead.h"
#include "engine/base/Object.h"

namespace google::protobuf {
class MessageLite;
}

// A request's way to the wire, whoever made its body.
class RequestPacket {
public:
    // Head and body as they travel; the body enciphered if its command is. "" when they are too long for the protocol.
    std::string getSendMessage();

protected:
    bool fits() const;  // said in the log when not
    void number();      // takes the next sequence number
    bool queue();       // false without a connection

    PacketHead head_;
    std::string body_;
};

// One request of the game:  BaseRequestMsg(cmd::kBuyProduct, request).sendMessage();
// It answers false, and nothing is sent, without a connection, and while the same is pending. The reply, if there is
// one, reaches the command's handler.
class BaseRequestMsg : public RequestPacket {
public:
    // The checksum is what the servers expect of a clear packet.
    BaseRequestMsg(int cmd, const google::protobuf::MessageLite& message, unsigned checksum = 1);
    void setRequestMessage(const google::protobuf::MessageLite& message);
    bool sendMessage();
};

// One request of the scripts, which encode the body themselves, and know by themselves what they repeat.
class LuaBaseRequestMsg : public Object, public RequestPacket {
public:
    static LuaBaseRequestMsg* create() { return make<LuaBaseRequestMsg>(); }

    // Length and sequence are replaced when it is sent, the checksum when the body travels enciphered.
    void setMessageHead(int len, int seq, int cmd, int ret, int checksum);
    void setRequestMessage(const std::string& bytes, int length);
    void sendMessage(bool ignored = true);
    int send();  // answers the sequence number; 0: too long to be sent
};
