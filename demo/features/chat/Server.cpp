// Chat: everybody hears the player, and somebody answers.
#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Session.h"
#include "demo/features/vip/Share.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "demo/server/Trade.h"
#include "online.pb.h"
#include "share.pb.h"

namespace {

constexpr uint32_t kHornLine = 1, kPrivateLine = 2, kWorldLine = 3, kHorn = 500'005, kChatItem = 500'010;
constexpr uint32_t kTalker = 20'006;
constexpr float kThinkingSeconds = 2;

void answerLater(Session& session, int cmd, const shareproto::chat_t& line) {
    const Person* person = findPerson(line.type() == kPrivateLine ? line.recv_id() : kTalker);
    shareproto::cs_chat answer;
    answer.mutable_chat()->set_type(line.type());
    answer.mutable_chat()->set_send_id(person->id);
    answer.mutable_chat()->set_send_nick(person->nick);
    answer.mutable_chat()->set_send_lvl(playerLevel(person->duelScore));
    answer.mutable_chat()->set_chat("你好呀，" + session.player.nick + "！");
    session.after(kThinkingSeconds, [=](Session& later) { later.push(cmd, answer); });
}

void sign(const PlayerState& player, shareproto::chat_t* line) {
    line->set_send_id(player.userId);
    line->set_send_nick(player.nick);
    line->set_send_lvl(playerLevel(player.experience));
    line->set_send_viplvl(vipLevel(player));
}

// Others' lines of that channel come as the command `Heard`.
template <int Heard>
int say(Session& session, const shareproto::cs_chat& request, shareproto::cs_chat& reply) {
    const auto& line = request.chat();
    if (line.chat().empty()) return kBadRequest;
    if (line.type() == kPrivateLine && !findPerson(line.recv_id())) return kBadRequest;
    if (line.type() == kHornLine || line.type() == kWorldLine) {
        const Amounts price{{line.type() == kHornLine ? kHorn : kChatItem, 1}};
        if (!take(session.player, price)) return kTooExpensive;
        list(price, reply.mutable_del_items());
    }
    *reply.mutable_chat() = line;
    sign(session.player, reply.mutable_chat());
    if (line.type() != kHornLine) answerLater(session, Heard, line);
    return 0;
}

void whisper(Session& session, uint32_t sender, const std::string& text) {
    onlineproto::sc_notify_send_personal_message line;
    line.mutable_user_info()->set_friend_id(sender);
    line.set_msg(text);
    session.push(cmd::kFriendChatted, line);
}

int write(Session& session, const onlineproto::cs_send_personal_message& request,
          onlineproto::cs_send_personal_message& reply) {
    if (!findPerson(request.recv_uid()) || request.msg().empty()) return kBadRequest;
    reply = request;
    session.after(0, [request](Session& later) { whisper(later, request.recv_uid(), "你说：" + request.msg()); });
    return 0;
}

const Answers answers{{cmd::kChat, say<cmd::kChat>},
                      {cmd::kChatWithFriend, write},
                      {cmd::kChatAtHome, say<cmd::kUserChattedAtHome>},
                      {cmd::kChatInTown, say<cmd::kUserChattedInTown>}};
const Afterwards firstPaper{{cmd::kCreateRole, [](Session& session) { session.player.give(kChatItem, 10); }}};

const Samples samples{{cmd::kFriendChatted, [](Session& session) { whisper(session, people().front().id, "在吗？"); }}};

}  // namespace
