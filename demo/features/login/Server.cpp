// Account, role, and the way onto the online server.
#include <algorithm>
#include <utility>

#include "Classes/net/cmd/Session.h"
#include "demo/features/profiles/Share.h"
#include "demo/server/Samples.h"
#include "demo/server/Trade.h"
#include "loginproto.pb.h"
#include "online.pb.h"
#include "share.pb.h"

namespace {

constexpr int kInvalidSession = 6;
constexpr uint32_t kServerId = 1;

bool knows(const Session& session, const std::string& token) { return session.token.empty() || token == session.token; }

struct Accounts {
    std::string current;  // the first to log in gets the player that the server was given
    std::map<std::string, PlayerState> others;
};

// One account plays at a time; the others' players wait as they were left.
void changeAccount(PlayerState& player, const std::string& account) {
    Accounts accounts = std::exchange(player.share<Accounts>(), {});
    if (!accounts.current.empty() && accounts.current != account) {
        auto known = accounts.others.extract(account);
        accounts.others[accounts.current] = std::exchange(player, known ? known.mapped() : *PlayerState::named("new"));
    }
    accounts.current = account;
    player.share<Accounts>() = std::move(accounts);
}

int logIn(Session& session, const loginproto::cs_session_login& request, loginproto::sc_session_login& reply) {
    if (!knows(session, request.session())) return kInvalidSession;
    changeAccount(session.player, request.source_number());
    auto* server = reply.add_servers();
    server->set_server_id(kServerId);
    server->set_user_number(1);
    if (session.player.userId) {
        auto* user = reply.add_users();
        user->set_userid(session.player.userId);
        user->set_server_id(kServerId);
        user->set_sex(session.player.sex);
        user->set_login_time(session.player.createdAt);
    }
    return 0;
}

int createRole(Session& session, const loginproto::cs_create_role& request, loginproto::sc_create_role& reply) {
    if (request.nick().empty() || session.player.userId) return kBadRequest;
    session.player.createRole(request.nick(), request.sex());
    for (const auto& [account, other] : session.player.share<Accounts>().others)
        session.player.userId = std::max(session.player.userId, other.userId + 1);
    reply.set_userid(session.player.userId);
    return 0;
}

int suggestNames(Session&, const shareproto::cs_get_nick_unused& request, shareproto::sc_get_nick_unused& reply) {
    static const char* const names[] = {"米拉", "小满", "星野", "云朵", "糖糖", "初夏", "阿树", "月见", "可可", "白露"};
    for (uint32_t i = 0; i < std::min<uint32_t>(request.count(), std::size(names)); ++i) reply.add_nicks(names[i]);
    return 0;
}

int tellAddress(Session& session, const loginproto::cs_get_online_info&, loginproto::sc_get_online_info& reply) {
    reply.set_server_ip(session.host);
    reply.set_server_port(session.port);
    return 0;
}

void takeReport(Session&, const shareproto::cs_report_mobile_state&) {}

int enter(Session& session, const onlineproto::cs_enter_srv& request, onlineproto::sc_enter_srv& reply) {
    const PlayerState& player = session.player;
    if (!knows(session, request.session())) return kInvalidSession;
    if (!player.userId || request.userid() != player.userId) {
        reply.set_ret(onlineproto::ONLINE_USER_IS_NOT_EXIST);
        return 0;
    }
    session.entered = true;
    reply.set_ret(onlineproto::ONLINE_SUCCESS);

    describeSelf(player, reply.mutable_user_info());
    reply.mutable_user_info()->set_last_login_tm(serverTime());

    for (auto [id, count] : player.items) {
        auto* item = reply.mutable_item_list()->add_items();
        item->set_item_id(id);
        item->set_count(count);
        if (auto got = player.gotAt.find(id); got != player.gotAt.end()) item->set_get_time(got->second);
    }
    for (const auto& worn : player.clothes) {
        auto* cloth = reply.mutable_cloth_list()->add_cloths();
        cloth->set_id(worn.id);
        cloth->set_cloth_id(worn.clothId);
        cloth->set_target_type(worn.worn);
    }
    for (const auto& placed : player.furniture) {
        auto* furniture = reply.mutable_furniture_list()->add_furnitures();
        furniture->set_id(placed.id);
        furniture->set_furniture_id(placed.furnitureId);
        furniture->set_roomid(placed.room);
        furniture->set_direct(placed.direction);
        furniture->set_x_pos(placed.x);
        furniture->set_y_pos(placed.y);
        furniture->set_z_pos(placed.z);
    }
    AtLogin::run(session, reply);
    return 0;
}

int enterAgain(Session& session, const onlineproto::cs_relogin& request, onlineproto::cs_relogin& reply) {
    if (!knows(session, request.session()) || request.userid() != session.player.userId) return kInvalidSession;
    session.entered = true;
    reply.set_userid(request.userid());
    return 0;
}

int leave(Session& session, const onlineproto::cs_normal_leave_svr&, shareproto::sc_null&) {
    session.entered = false;
    onlineproto::sc_leave_srv left;
    left.set_flag(0);  // by the player's own wish
    session.after(0, [left](Session& later) { later.push(cmd::kSessionEnded, left); });
    return 0;
}

int verify(Session&, const onlineproto::cs_special_account_verify&, onlineproto::sc_special_account_verify&) {
    return 0;
}

const Answers answers{{cmd::kLogin, logIn},
                      {cmd::kCreateRole, createRole},
                      {cmd::kFindOnlineServer, tellAddress},
                      {cmd::kReportDevice, takeReport},
                      {cmd::kSuggestNicks, suggestNames},
                      {cmd::kEnterServer, enter},
                      {cmd::kRelogin, enterAgain},
                      {cmd::kLeaveServer, leave},
                      {cmd::kVerifyAccount, verify}};

void loginElsewhere(Session& session) {
    onlineproto::sc_leave_srv push;
    push.set_flag(1);
    session.push(cmd::kSessionEnded, push);
    session.entered = false;
}

const Samples samples{{cmd::kSessionEnded, loginElsewhere}};

}  // namespace
