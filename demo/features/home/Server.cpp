// The home as its owner keeps it, and the lists that lead to the others'.
#include <algorithm>

#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "demo/features/rooms/Share.h"
#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "home.pb.h"
#include "homeproxy.pb.h"
#include "online.pb.h"

namespace {

// What a row of "home_buy_room.xml" or "home_expand.xml" asks for. False when the player lacks some of it.
template <class Reply>
bool pay(PlayerState& player, XmlRow row, Reply& reply) {
    const int32_t gold = row.number("CostMoney"), diamonds = row.number("CostDiamond");
    Amounts things;
    for (XmlRow item : row) things.push_back(amount(item));
    Amounts price = things;
    price.insert(price.end(), {{PlayerState::kGold, gold}, {PlayerState::kDiamonds, diamonds}});
    if (!take(player, price)) return false;
    reply.set_costmoney(gold);
    reply.set_costdiamond(diamonds);
    list(things, reply.mutable_del_itms());
    return true;
}

int listRooms(Session& session, const homeproto::cs_home_get_home_info& request,
              homeproto::sc_home_get_home_info& reply) {
    if (request.userid() == session.player.userId)
        for (const auto& room : session.player.share<RoomShare>().rooms) describeRoom(room, reply.add_rooms());
    else if (auto* owner = findPerson(request.userid()))
        describeRoom(roomOf(session.player, *owner), reply.add_rooms());
    return 0;
}

int nameRoom(Session& session, const homeproto::cs_home_set_info& request, homeproto::sc_home_set_info& reply) {
    PlayerState& player = session.player;
    const bool isCouples = request.roomid() == RoomShare::kOfCouple && player.partner();
    auto* room = isCouples ? &player.share<RoomShare>().couplesRoom : findRoom(player, request.roomid());
    if (!room) return kBadRequest;
    if (request.has_name()) room->name = request.name();
    room->password = request.passwd();
    reply.set_roomid(room->id);
    reply.set_name(room->name);
    if (room->password) reply.set_passwd(room->password);
    return 0;
}

int like(Session& session, const homeproto::cs_home_add_popularity& request, homeproto::sc_home_add_popularity& reply) {
    constexpr uint32_t kThanks = 10;
    PlayerState& player = session.player;
    if (auto* room = request.userid() == player.userId ? findRoom(player, request.roomid()) : nullptr)
        ++room->popularity;
    else if (findPerson(request.userid()))
        ++player.share<RoomShare>().likes[request.userid()];
    else
        return kBadRequest;
    ++player.flowerFood;
    player.money += kThanks;
    reply.set_userid(request.userid());
    reply.set_roomid(request.roomid());
    reply.set_add_popularity(1);
    reply.set_money(kThanks);
    return 0;
}

int listHomes(Session& session, const onlineproto::cs_get_home_list&, onlineproto::sc_get_home_list& reply) {
    for (const Person& owner : people()) {
        auto* home = reply.add_home_list();
        home->mutable_user()->set_userid(owner.id);
        home->mutable_user()->set_nick(owner.nick);
        home->mutable_user()->set_sex(owner.sex);
        home->mutable_user()->set_default_room_id(1);
        dress(owner.clothes, home->mutable_cloth()->mutable_cloths());
        auto* room = home->add_home();
        describeRoom(roomOf(session.player, owner), room);
        room->set_player_num(session.player.share<RoomShare>().visitedHome == owner.id ? 2 : 1);
    }
    return 0;
}

int countVisitors(Session& session, const homeproxyproto::homepx_cs_get_home_users_num& request,
                  homeproxyproto::homepx_sc_get_home_users_num& reply) {
    for (const auto& home : request.users()) {
        auto* visitors = reply.add_users();
        visitors->set_user_id(home.user_id());
        visitors->set_num((findPerson(home.user_id()) != nullptr) +
                          (session.player.share<RoomShare>().visitedHome == home.user_id()));
    }
    return 0;
}

// What came from the bag gets its id here; what goes back there loses it.
int furnish(PlayerState& player, const Furnitures& changes, Furnitures* into) {
    auto pieces = player.furniture, partners = player.share<RoomShare>().partnersPieces;
    Furnitures result;
    for (const auto& change : changes) {
        auto known = std::ranges::find(pieces, change.id(), &PlayerState::Furniture::id);
        PlayerState::Furniture piece{change.id(),    change.furniture_id(), change.roomid(), change.direct(),
                                     change.x_pos(), change.y_pos(),        change.z_pos()};
        if (auto theirs = std::ranges::find(partners, piece.id, &PlayerState::Furniture::id);
            theirs != partners.end()) {
            describePiece(*theirs = piece, player.partner(), &result);
            continue;
        }
        if (known == pieces.end()) {
            auto placed = std::ranges::count(pieces, piece.furnitureId, &PlayerState::Furniture::furnitureId);
            if (piece.room == 0 || placed >= player.count(piece.furnitureId)) return kBadRequest;
            piece.id = ++player.lastFurnitureUid;
            pieces.push_back(piece);
        } else if (piece.room == 0) {
            pieces.erase(known);
        } else {
            *known = piece;
        }
        describePiece(piece, player.userId, &result);
    }
    player.furniture = std::move(pieces);
    player.share<RoomShare>().partnersPieces = std::move(partners);
    into->Swap(&result);
    return 0;
}

int saveFurniture(Session& session, const homeproto::cs_home_save_furniture& request,
                  homeproto::sc_home_save_furniture& reply) {
    return furnish(session.player, request.furnitures(), reply.mutable_furnitures());
}

int saveCoupleFurniture(Session& session, const homeproto::cs_cp_home_save_furniture& request,
                        homeproto::sc_cp_home_save_furniture& reply) {
    return furnish(session.player, request.furnitures(), reply.mutable_furnitures());
}

int beginDecorating(Session& session, const homeproto::cs_move_cp_home_furniture&,
                    homeproto::sc_move_cp_home_furniture&) {
    return session.player.partner() ? 0 : kBadRequest;
}

int sellRoom(Session& session, const onlineproto::cs_home_buy_room& request, onlineproto::sc_home_buy_room& reply) {
    PlayerState& player = session.player;
    const XmlTable table("table/home_buy_room.xml");
    const XmlRow offer = findRow(table.root(), request.roomid());
    if (!offer || request.roomid() != player.share<RoomShare>().rooms.size() + 1) return kBadRequest;
    if (!pay(player, offer, reply)) return kTooExpensive;
    player.share<RoomShare>().rooms.push_back({request.roomid(), player.nick});
    reply.set_roomid(request.roomid());
    return 0;
}

int expand(Session& session, const onlineproto::cs_home_expand&, onlineproto::sc_home_expand& reply) {
    PlayerState& player = session.player;
    auto* room = player.share<RoomShare>().visitedHome == player.userId
                     ? findRoom(player, player.share<RoomShare>().visitedRoom)
                     : nullptr;
    if (!room) return kBadRequest;
    // The row of the present size tells the price, the next one the new size.
    const XmlTable table("table/home_expand.xml");
    XmlRow offer, larger;
    for (XmlRow row : table.root())
        if (offer && !larger)
            larger = row;
        else if (!offer && row.number("ID") >= static_cast<int>(room->size))
            offer = row;
    if (!larger) return kBadRequest;
    if (!pay(player, offer, reply)) return kTooExpensive;
    room->size = larger.number("ID");
    reply.set_roomid(room->id);
    reply.set_scale(room->size);
    return 0;
}

int setDefaultRoom(Session& session, const onlineproto::cs_set_default_room& request,
                   onlineproto::sc_set_default_room& reply) {
    if (!findRoom(session.player, request.roomid())) return kBadRequest;
    session.player.defaultRoom = request.roomid();
    reply.set_roomid(request.roomid());
    return 0;
}

int readMessages(Session&, const onlineproto::cs_get_messages&, onlineproto::sc_get_messages& reply) {
    static const char* const messages[] = {"你的家真漂亮！", "我帮你浇过花啦", "小镇见！"};
    for (uint32_t i = 0; i < std::size(messages); ++i) {
        auto* message = reply.add_messages();
        message->set_userid(people()[i].id);
        message->set_message(messages[i]);
        message->set_time(serverTime() - 3600 * (i + 1));
    }
    return 0;
}

const Answers answers{{cmd::kLikeHome, like},
                      {cmd::kExpandHome, expand},
                      {cmd::kBuyRoom, sellRoom},
                      {cmd::kSetDefaultRoom, setDefaultRoom},
                      {cmd::kGetMessages, 0, readMessages},
                      {cmd::kGetHomes, listHomes},
                      {cmd::kSetHomeInfo, nameRoom},
                      {cmd::kSaveFurniture, saveFurniture},
                      {cmd::kGetHomeInfo, listRooms},
                      {cmd::kCountHomeUsers, countVisitors},
                      {cmd::kDecorateCoupleHome, beginDecorating},
                      {cmd::kSaveCoupleFurniture, saveCoupleFurniture}};

}  // namespace
