// Friends, mail and couples. Whoever is asked says yes at once.
#include <algorithm>
#include <ctime>

#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

using Relation = onlineproto::friend_relate_type_t;
constexpr uint32_t kPartner = 70'000'025, kPrizesTaken = 70'000'033, kDay = 86'400;
constexpr int32_t kGiftOfStamina = 5;
constexpr uint32_t kRoses = 300'002, kForgetting = 300'003;  // what a proposal and a separation cost

uint32_t now() { return static_cast<uint32_t>(std::time(nullptr)); }

// ---- Friends

void tell(uint32_t id, Relation relation, uint32_t intimacy, onlineproto::friend_user_list_t* into) {
    auto* entry = into->add_user_info();
    entry->set_friend_id(id);
    entry->set_relate_type(relation);
    entry->set_intimacy(intimacy);
    entry->set_online_state(1);
}

int tellFriends(Session& session, const onlineproto::cs_get_friend_list& request,
                onlineproto::sc_get_friend_list& reply) {
    reply.set_type(request.type());
    for (const auto& [id, known] : session.player.acquaintances)
        if (request.type() == onlineproto::NORMAL_GET || known.relation == onlineproto::FRIEND)
            tell(id, static_cast<Relation>(known.relation), known.intimacy, reply.mutable_user_list());
    return 0;
}

int recommend(Session& session, const onlineproto::cs_push_friend&, onlineproto::sc_push_friend& reply) {
    for (const Person& person : people())
        if (!session.player.acquaintances.contains(person.id))
            tell(person.id, onlineproto::STRANGER, 0, reply.mutable_user_list());
    return 0;
}

int askFriend(Session& session, const onlineproto::cs_req_add_friend& request, onlineproto::sc_req_add_friend&) {
    if (!findPerson(request.userid())) return kBadRequest;
    session.player.acquaintances[request.userid()] = {onlineproto::FRIEND};
    onlineproto::sc_deal_with_req_add_friend push;
    push.set_req_uid(request.userid());
    push.set_deal_type(onlineproto::ACCEPT_ADD_FRIEND);
    session.push(1082, push);
    return 0;
}

int answerRequest(Session& session, const onlineproto::cs_deal_with_req_add_friend& request,
                  onlineproto::sc_deal_with_req_add_friend& reply) {
    if (!findPerson(request.req_uid())) return kBadRequest;
    if (request.deal_type() == onlineproto::ACCEPT_ADD_FRIEND)
        session.player.acquaintances[request.req_uid()] = {onlineproto::FRIEND};
    reply.set_req_uid(request.req_uid());
    reply.set_deal_type(request.deal_type());
    return 0;
}

int manageFriends(Session& session, const onlineproto::cs_manage_friend_relationship& request,
                  onlineproto::sc_manage_friend_relationship& reply) {
    for (uint32_t id : request.userid()) {
        if (!findPerson(id)) return kBadRequest;
        if (request.opt_type() == onlineproto::ADD_TO_BLACK)
            session.player.acquaintances[id] = {onlineproto::BLACK};
        else
            session.player.acquaintances.erase(id);
    }
    *reply.mutable_userid() = request.userid();
    reply.set_opt_type(request.opt_type());
    return 0;
}

int tellCooldown(Session& session, const onlineproto::cs_get_tms_for_send_vp& request,
                 onlineproto::sc_get_tms_for_send_vp& reply) {
    auto known = session.player.acquaintances.find(request.friend_id());
    if (known == session.player.acquaintances.end()) return kBadRequest;
    uint32_t next = known->second.staminaSent + kDay;
    reply.set_friend_id(request.friend_id());
    reply.set_send_vp_time(next > now() ? next - now() : 0);
    return 0;
}

// ---- Mail

int sendStamina(Session& session, const onlineproto::cs_send_mail& request, onlineproto::sc_send_mail& reply) {
    auto known = session.player.acquaintances.find(request.recvid());
    if (known == session.player.acquaintances.end() || known->second.staminaSent + kDay > now()) return kBadRequest;
    known->second.staminaSent = now();
    known->second.intimacy += 1;
    reply.set_recvid(request.recvid());

    // And the same comes back.
    PlayerState::Mail mail{++session.player.lastMail,
                           known->first,
                           "For you",
                           "Have a cup of tea!",
                           {{PlayerState::kStamina, kGiftOfStamina}}};
    mail.sentAt = now();
    session.player.mails.push_back(mail);
    session.push(8007, onlineproto::cs_get_mail_list());
    return 0;
}

template <class Message>
void describe(const PlayerState::Mail& mail, Message* into) {
    const Person* sender = findPerson(mail.sender);
    into->set_id(mail.id);
    into->set_sendid(mail.sender);
    into->set_sendnick(sender ? sender->nick : "");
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
    for (const auto& mail : session.player.mails) describe(mail, reply.add_mails());
    return 0;
}

int readMail(Session& session, const onlineproto::cs_get_a_mail& request, onlineproto::sc_get_a_mail& reply) {
    auto& mails = session.player.mails;
    auto mail = std::ranges::find(mails, request.id(), &PlayerState::Mail::id);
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
    for (auto& mail : session.player.mails) {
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
        if (std::erase_if(session.player.mails, [&](const auto& mail) { return mail.id == id; }))
            reply.add_mail_ids(id);
    return 0;
}

// ---- Couples

int propose(Session& session, const onlineproto::cs_req_join_cp& request, onlineproto::sc_req_join_cp& reply) {
    const Person* partner = findPerson(request.userid());
    if (!partner || session.player.commonData[kPartner]) return kBadRequest;
    if (!take(session.player, {{kRoses, 1}})) return kTooExpensive;
    list({{kRoses, 1}}, reply.mutable_item_list());
    session.player.commonData[kPartner] = partner->id;

    onlineproto::sc_notify_deal_with_req_join_cp_ret push;
    push.mutable_deal_info()->set_deal_type(onlineproto::ACCEPT_ADD_CP);
    push.mutable_deal_info()->set_deal_uid(partner->id);
    push.mutable_deal_info()->set_nick(partner->nick);
    session.push(1095, push);
    return 0;
}

int answerProposal(Session& session, const onlineproto::cs_deal_req_join_cp& request,
                   onlineproto::sc_deal_req_join_cp& reply) {
    if (request.req_uid().empty() || !findPerson(request.req_uid(0))) return kBadRequest;
    if (request.deal_type() == onlineproto::ACCEPT_ADD_CP) session.player.commonData[kPartner] = request.req_uid(0);
    *reply.mutable_req_uid() = request.req_uid();
    reply.set_deal_type(request.deal_type());
    return 0;
}

int separate(Session& session, const onlineproto::cs_dismiss_cp_relate& request,
             onlineproto::sc_dismiss_cp_relate& reply) {
    uint32_t& partner = session.player.commonData[kPartner];
    if (partner == 0 || partner != request.cp_uid()) return kBadRequest;
    if (!take(session.player, {{kForgetting, 1}})) return kTooExpensive;
    list({{kForgetting, 1}}, reply.mutable_item_list());
    partner = 0;
    return 0;
}

// The last digit of an id tells what somebody likes.
std::vector<uint32_t> labelsOf(const Person& person) { return {person.id % 10, person.id % 10 + 1}; }

void describe(const Person& person, shareproto::user_encounter_info* into) {
    into->set_userid(person.id);
    into->set_nick(person.nick);
    into->set_sex(person.sex);
    for (uint32_t label : labelsOf(person)) into->add_label_id(label);
    dress(person.clothes, into->mutable_cloth_list()->mutable_cloths());
    into->mutable_wish_info()->set_wish_content("Somebody to dance with");
}

int tellOwnCard(Session& session, const onlineproto::cs_get_user_encounter_info&,
                onlineproto::sc_get_user_encounter_info& reply) {
    auto* card = reply.mutable_user_info();
    card->set_userid(session.player.userId);
    card->set_nick(session.player.nick);
    card->set_sex(session.player.sex);
    for (uint32_t label : session.player.labels) card->add_label_id(label);
    card->mutable_wish_info()->set_wish_content(session.player.wish);
    card->mutable_wish_info()->set_set_with_tm(session.player.wishedAt);
    return 0;
}

int wish(Session& session, const onlineproto::cs_player_set_wish& request, onlineproto::sc_player_set_wish&) {
    if (session.player.wishedAt + kDay > now()) return kBadRequest;
    session.player.wish = request.content();
    session.player.wishedAt = now();
    return 0;
}

int label(Session& session, const onlineproto::cs_player_set_label& request, onlineproto::sc_player_set_label&) {
    session.player.labels.assign(request.label_id().begin(), request.label_id().end());
    return 0;
}

int searchByLabels(Session&, const onlineproto::cs_player_search_user_by_label& request,
                   onlineproto::sc_player_search_user_by_label& reply) {
    for (const Person& person : people()) {
        auto labels = labelsOf(person);
        if (std::ranges::find_first_of(request.label_ids(), labels) != request.label_ids().end())
            describe(person, reply.mutable_list()->add_label_list());
    }
    return 0;
}

int searchPerson(Session&, const onlineproto::cs_search_user_encounter_info& request,
                 onlineproto::sc_search_user_encounter_info& reply) {
    for (const Person& person : people())
        if (request.type() == onlineproto::SEARCH_BY_USERID ? person.id == request.userid()
                                                            : person.nick == request.nick())
            return describe(person, reply.mutable_user_info()), 0;
    return kBadRequest;
}

int giveToPartner(Session& session, const onlineproto::cs_give_item_to_cp& request,
                  onlineproto::sc_give_item_to_cp& reply) {
    Amounts gifts;
    for (const auto& item : request.give_items()) {
        if (item.count() < 1) return kBadRequest;
        gifts.push_back({item.item_id(), item.count()});
    }
    if (!session.player.commonData[kPartner] || !take(session.player, gifts)) return kBadRequest;
    list(gifts, reply.mutable_give_items());
    return 0;
}

int givePrize(Session& session, const onlineproto::cs_cp_value_require_prize& request,
              onlineproto::sc_cp_value_require_prize& reply) {
    uint32_t& taken = session.player.commonData[kPrizesTaken];
    if (request.cp_level() != taken + 1) return kBadRequest;
    ++taken;
    giveAndList(session.player, {{kRoses, 1}, {PlayerState::kGold, 100}}, reply.mutable_add_items());
    return 0;
}

const Answers answers{{1028, sendStamina},    {1029, tellMails},      {1030, readMail},      {1031, takeAttachments},
                      {1032, deleteMails},    {1080, askFriend},      {1082, answerRequest}, {1086, recommend},
                      {1089, manageFriends},  {1090, tellFriends},    {1092, tellCooldown},  {1093, propose},
                      {1094, answerProposal}, {1096, separate},       {1114, giveToPartner}, {1152, wish},
                      {1153, label},          {1154, searchByLabels}, {1155, tellOwnCard},   {1206, searchPerson},
                      {1213, givePrize}};

}  // namespace
