// Chat: everybody hears the player, and friends answer.
#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "online.pb.h"
#include "share.pb.h"

namespace {

constexpr uint32_t kHornLine = 1, kPrivateLine = 2, kHorn = 500'005;

void sign(const PlayerState& player, shareproto::chat_t* line) {
    line->set_send_id(player.userId);
    line->set_send_nick(player.nick);
    line->set_send_lvl(1);
}

int say(Session& session, const shareproto::cs_chat& request, shareproto::cs_chat& reply) {
    const auto& line = request.chat();
    if (line.chat().empty()) return kBadRequest;
    if (line.type() == kPrivateLine && !findPerson(line.recv_id())) return kBadRequest;
    if (line.type() == kHornLine) {
        if (!take(session.player, {{kHorn, 1}})) return kTooExpensive;
        list({{kHorn, 1}}, reply.mutable_del_items());
    }
    *reply.mutable_chat() = line;
    sign(session.player, reply.mutable_chat());
    return 0;
}

int write(Session& session, const onlineproto::cs_send_personal_message& request,
          onlineproto::cs_send_personal_message& reply) {
    if (!findPerson(request.recv_uid()) || request.msg().empty()) return kBadRequest;
    reply = request;
    onlineproto::sc_notify_send_personal_message answer;
    answer.mutable_user_info()->set_friend_id(request.recv_uid());
    answer.set_msg("你说：" + request.msg());
    session.push(1085, answer);
    return 0;
}

const Answers answers{{1014, say}, {1084, write}, {10015, say}, {12007, say}};

}  // namespace
