// Friends. Whoever is asked says yes at once.
#include "Classes/net/cmd/Friends.h"
#include "demo/features/friends/Share.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

using Relation = onlineproto::friend_relate_type_t;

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
    session.player.share<FriendShare>().isTold |= request.type() == onlineproto::NORMAL_GET;
    for (const auto& [id, known] : session.player.share<FriendShare>().acquaintances)
        if (request.type() == onlineproto::NORMAL_GET || known.relation == onlineproto::FRIEND)
            tell(id, static_cast<Relation>(known.relation), known.intimacy, reply.mutable_user_list());
    return 0;
}

int recommend(Session& session, const onlineproto::cs_push_friend&, onlineproto::sc_push_friend& reply) {
    for (const Person& person : people())
        if (!session.player.share<FriendShare>().acquaintances.contains(person.id))
            tell(person.id, onlineproto::STRANGER, 0, reply.mutable_user_list());
    return 0;
}

int askFriend(Session& session, const onlineproto::cs_req_add_friend& request, onlineproto::sc_req_add_friend&) {
    if (!findPerson(request.userid())) return kBadRequest;
    session.player.share<FriendShare>().acquaintances[request.userid()] = {onlineproto::FRIEND};
    session.player.share<FriendShare>().asking.erase(request.userid());
    onlineproto::sc_deal_with_req_add_friend push;
    push.set_req_uid(request.userid());
    push.set_deal_type(onlineproto::ACCEPT_ADD_FRIEND);
    session.push(cmd::kAnswerFriend, push);
    return 0;
}

int answerRequest(Session& session, const onlineproto::cs_deal_with_req_add_friend& request,
                  onlineproto::sc_deal_with_req_add_friend& reply) {
    if (!findPerson(request.req_uid())) return kBadRequest;
    if (request.deal_type() == onlineproto::ACCEPT_ADD_FRIEND)
        session.player.share<FriendShare>().acquaintances[request.req_uid()] = {onlineproto::FRIEND};
    session.player.share<FriendShare>().asking.erase(request.req_uid());
    reply.set_req_uid(request.req_uid());
    reply.set_deal_type(request.deal_type());
    return 0;
}

int manageFriends(Session& session, const onlineproto::cs_manage_friend_relationship& request,
                  onlineproto::sc_manage_friend_relationship& reply) {
    auto& acquaintances = session.player.share<FriendShare>().acquaintances;
    const uint32_t ends = request.opt_type() == onlineproto::DEL_FRIEND ? onlineproto::FRIEND : onlineproto::BLACK;
    for (uint32_t id : request.userid()) {
        if (!findPerson(id)) return kBadRequest;
        if (request.opt_type() == onlineproto::ADD_TO_BLACK)
            acquaintances[id] = {onlineproto::BLACK};
        else if (auto known = acquaintances.find(id); known != acquaintances.end() && known->second.relation == ends)
            acquaintances.erase(known);
    }
    *reply.mutable_userid() = request.userid();
    reply.set_opt_type(request.opt_type());
    return 0;
}

int tellCooldown(Session& session, const onlineproto::cs_get_tms_for_send_vp& request,
                 onlineproto::sc_get_tms_for_send_vp& reply) {
    auto known = session.player.share<FriendShare>().acquaintances.find(request.friend_id());
    if (known == session.player.share<FriendShare>().acquaintances.end()) return kBadRequest;
    reply.set_friend_id(request.friend_id());
    reply.set_send_vp_time(known->second.staminaSent);
    return 0;
}

const Answers answers{{cmd::kAskFriend, askFriend},        {cmd::kAnswerFriend, answerRequest},
                      {cmd::kRecommendFriends, recommend}, {cmd::kManageFriends, manageFriends},
                      {cmd::kGetFriends, tellFriends},     {cmd::kGetStaminaTime, tellCooldown}};

void tellRequests(Session& session) {
    onlineproto::sc_notify_req_add_friend push;
    for (uint32_t id : session.player.share<FriendShare>().asking) {
        auto* request = push.add_req_user_info();
        request->set_req_userid(id);
        request->set_msg_id("request-" + std::to_string(id));
    }
    if (!push.req_user_info().empty()) session.push(cmd::kFriendAsked, push);
}

void beAsked(Session& session) {
    session.player.share<FriendShare>().asking.insert(people().back().id);
    tellRequests(session);
}

const AtLogin requests{[](Session& session) {
    session.player.share<FriendShare>().isTold = false;
    tellRequests(session);
}};

const Owns advanced{"advanced", [](PlayerState& player) {
                        for (uint32_t id : {20'001, 20'002, 20'004})
                            player.share<FriendShare>().acquaintances[id] = {FriendShare::kFriend, 10};
                        player.share<FriendShare>().asking = {20'005};
                    }};

const Samples samples{{cmd::kFriendAsked, beAsked}};

}  // namespace
