// The mailbox, and the stamina that friends send each other.
#include <algorithm>
#include <utility>

#include "Classes/net/cmd/Mail.h"
#include "Classes/net/cmd/Session.h"
#include "demo/features/friends/Share.h"
#include "demo/features/mail/Share.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr int32_t kGiftOfStamina = 5;

int sendStamina(Session& session, const onlineproto::cs_send_mail& request, onlineproto::sc_send_mail& reply) {
    auto known = session.player.share<FriendShare>().acquaintances.find(request.recvid());
    if (known == session.player.share<FriendShare>().acquaintances.end() ||
        known->second.staminaSent + kDay > serverTime())
        return kBadRequest;
    known->second.staminaSent = serverTime();
    known->second.intimacy += 1;
    reply.set_recvid(request.recvid());

    // And the same comes back.
    MailShare::Mail mail{++session.player.share<MailShare>().lastMail,
                         known->first,
                         "送给你",
                         "喝杯茶，歇一歇吧！",
                         {{PlayerState::kStamina, kGiftOfStamina}}};
    mail.sentAt = serverTime();
    session.player.share<MailShare>().mails.push_back(mail);
    session.push(cmd::kMailsChanged, onlineproto::cs_get_mail_list());
    return 0;
}

template <class Message>
void describe(const MailShare::Mail& mail, Message* into) {
    const Person* sender = findPerson(mail.sender);
    into->set_id(mail.id);
    into->set_sendid(mail.sender);
    into->set_sendnick(sender ? sender->nick : "小镇邮局");
    into->set_type(sender != nullptr);
    into->set_title(mail.title);
    into->set_sendtime(mail.sentAt);
    into->set_state(mail.read | (mail.items.empty() ? 0 : 2));
    for (auto [itemId, count] : mail.items) {
        auto* item = into->add_items();
        item->set_item_id(itemId);
        item->set_count(count);
    }
}

int tellMails(Session& session, const onlineproto::cs_get_mail_list&, onlineproto::sc_get_mail_list& reply) {
    for (const auto& mail : session.player.share<MailShare>().mails) describe(mail, reply.add_mails());
    return 0;
}

int readMail(Session& session, const onlineproto::cs_get_a_mail& request, onlineproto::sc_get_a_mail& reply) {
    auto& mails = session.player.share<MailShare>().mails;
    auto mail = std::ranges::find(mails, request.id(), &MailShare::Mail::id);
    if (mail == mails.end()) return kBadRequest;
    mail->read = true;
    describe(*mail, reply.mutable_mail());
    reply.mutable_mail()->set_recvid(session.player.userId);
    reply.mutable_mail()->set_content(mail->content);
    return 0;
}

int takeAttachments(Session& session, const onlineproto::cs_get_mail_accessory& request,
                    onlineproto::sc_get_mail_accessory& reply) {
    constexpr uint32_t kAll = 1;
    for (auto& mail : session.player.share<MailShare>().mails) {
        if (mail.items.empty() || (request.op_type() != kAll && mail.id != request.mail_id())) continue;
        for (auto [itemId, count] : std::exchange(mail.items, {}))
            giveAndList(session.player, {{itemId, count}}, reply.mutable_add_items());
        mail.read = true;
        reply.add_mail_ids(mail.id);
    }
    return reply.mail_ids().empty() ? kBadRequest : 0;
}

int deleteMails(Session& session, const onlineproto::cs_del_mail& request, onlineproto::sc_del_mail& reply) {
    for (uint32_t id : request.mail_ids())
        if (std::erase_if(session.player.share<MailShare>().mails, [&](const auto& mail) { return mail.id == id; }))
            reply.add_mail_ids(id);
    return 0;
}

const Answers answers{{cmd::kSendMail, sendStamina},
                      {cmd::kGetMails, tellMails},
                      {cmd::kReadMail, readMail},
                      {cmd::kTakeAttachments, takeAttachments},
                      {cmd::kDeleteMails, deleteMails}};

void welcome(Session& session) {
    auto& box = session.player.share<MailShare>();
    box.mails.push_back({++box.lastMail,
                         0,
                         "欢迎来到玫瑰小镇",
                         "先去“故事”里见见邻居吧，小镇的其他地方会随着故事开放。",
                         {{PlayerState::kGold, 500}, {500'005, 1}},
                         serverTime()});
}

const Afterwards newRole{{cmd::kCreateRole, welcome}};

const Owns advanced{
    "advanced", [](PlayerState& player) {
        auto& box = player.share<MailShare>();
        const uint32_t now = serverTime();
        box.mails.push_back({++box.lastMail,
                             0,
                             "欢迎回来",
                             "好久不见！一点心意，请收下。",
                             {{PlayerState::kGold, 500}, {500'005, 2}},
                             now - 60});
        box.mails.push_back(
            {++box.lastMail, 0, "小镇公告", "本周末广场有舞会，记得穿上最喜欢的衣服。", {}, now - 5 * kDay});
        box.mails.push_back({++box.lastMail,
                             20'001,
                             "送给你",
                             "喝杯茶，歇一歇吧！",
                             {{PlayerState::kStamina, kGiftOfStamina}},
                             now - 60});
    }};

const MailShare::Mail& post(PlayerState& player, const char* title) {
    auto& box = player.share<MailShare>();
    box.mails.push_back({++box.lastMail, 0, title, "小镇邮局祝你今天也开心。", {}, serverTime()});
    return box.mails.back();
}

void bringMail(Session& session) {
    onlineproto::sc_have_a_new_mail push;
    describe(post(session.player, "今日来信"), push.mutable_new_mail());
    session.push(cmd::kMailCame, push);
}

void announceMail(Session& session) {
    post(session.player, "致全体居民");
    session.push(cmd::kMailsChanged, onlineproto::cs_get_mail_list());
}

const Samples samples{{cmd::kMailCame, bringMail}, {cmd::kMailsChanged, announceMail}};

}  // namespace
