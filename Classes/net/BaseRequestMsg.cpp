#include "Classes/net/BaseRequestMsg.h"

#include <google/protobuf/message_lite.h>

#include <algorithm>
#include <cstring>

#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/PacketCipher.h"
#include "Classes/net/cmd/Session.h"
#include "engine/base/Format.h"

constexpr std::size_t kLongestPacket = 32'767;

bool RequestPacket::fits() const {
    if (sizeof head_ + body_.size() <= kLongestPacket) return true;
    logLine("cmd = %d is not sent: %d bytes are too many", head_.cmd, body_.size());
    return false;
}

void RequestPacket::number() { head_.seq = server().nextSequence(); }

bool RequestPacket::queue() { return server().queueRequest(head_, body_, getSendMessage()); }

std::string RequestPacket::getSendMessage() {
    if (!fits()) return {};
    head_.len = static_cast<int>(sizeof head_ + body_.size());
    std::string packet(sizeof head_, '\0');
    packet += body_;  // enciphered there: the request may be sent again

    if (isEnciphered(static_cast<unsigned>(head_.cmd))) {
        char* body = packet.data() + sizeof head_;
        encrypt_msg(body, body_.size());
        head_.checksum = fold_binary(body, body_.size());
        logLine("cmd = %d, checksum = %u", head_.cmd, head_.checksum);
    } else {
        logLine(me().getUSEENCRYPTION() ? "加密模式下没有使用加密的cmd = %u" : "未使用加密模式下cmd = %u", head_.cmd);
    }
    std::memcpy(packet.data(), &head_, sizeof head_);
    return packet;
}

BaseRequestMsg::BaseRequestMsg(int cmd, const google::protobuf::MessageLite& message, unsigned checksum) {
    head_.cmd = cmd;
    head_.checksum = checksum;
    setRequestMessage(message);
}

void BaseRequestMsg::setRequestMessage(const google::protobuf::MessageLite& message) {
    body_ = message.SerializePartialAsString();
}

bool BaseRequestMsg::sendMessage() {
    if (!fits() || server().mustWait(head_.cmd, body_)) return false;
    number();
    logLine("send cmd = %d,len=%ld, seq=%d", head_.cmd, body_.size(), head_.seq);
    if (!queue()) return false;
    for (int login : {cmd::kLogin, cmd::kCreateRole, cmd::kFindOnlineServer, 100})
        if (head_.cmd == login)
            TalkingDataManager::onCustomEventWithMultParameter("System_Login", "Login_TouchEvent", "Login_cmd", login);
    return true;
}

void LuaBaseRequestMsg::setMessageHead(int len, int seq, int cmd, int ret, int checksum) {
    head_ = {len, seq, cmd, ret, static_cast<uint32_t>(checksum)};
}

void LuaBaseRequestMsg::setRequestMessage(const std::string& bytes, int length) {
    body_ = bytes.substr(0, static_cast<std::size_t>(std::max(length, 0)));
}

void LuaBaseRequestMsg::sendMessage(bool) {
    if (!fits()) return;
    number();
    logLine("lua send cmd = %d,len=%ld", head_.cmd, body_.size());
    queue();
}

int LuaBaseRequestMsg::send() {
    if (!fits()) return 0;
    number();
    queue();
    return head_.seq;
}
