// The player's home, those of the others, and the home that a couple shares. Whoever is visited is at home, and comes
// along.
#include <algorithm>

#include "demo/server/People.h"
#include "demo/server/Trade.h"
#include "home.pb.h"
#include "homeproxy.pb.h"
#include "online.pb.h"
#include "share.pb.h"

namespace {

// The shared room's number lies far above kMostRooms, so it can't collide with a room that
// sellRoom adds.
constexpr uint32_t kCoupleRoom = 1000, kPartnerKey = 70'000'025;
// Rooms grow by 2 in expand, so four expansions lead from 18 to 26.
constexpr uint32_t kMostRooms = 5, kSmallest = 18, kLargest = 26;
constexpr int kRoomPrice = 2000, kExpansionPrice = 1500;
// Only the first value is written out and the others count up from it, so kBed is 100'008. A name
// inserted in the middle would shift all that follow.
enum : uint32_t { kWallpaper = 100'001, kFloor, kDoor, kWindow, kCarpet, kChair, kSofa, kBed };

// The pointer leads into the player's own list, so changes made through it last. Don't hold it
// while rooms are added. It is null for an unknown id, which callers use to refuse the request.
PlayerState::Room* findRoom(PlayerState& player, uint32_t id) {
    auto found = std::ranges::find(player.rooms, id, &PlayerState::Room::id);
    return found == player.rooms.end() ? nullptr : &*found;
}

// Nell locks her door.
PlayerState::Room roomOf(const PlayerState& player, const Person& owner) {
    constexpr uint32_t kNell = 20'004, kPassword = 1234;
    auto likes = player.likes.find(owner.id);
    // Made afresh on each call, as only the likes are stored. Owner 20'004 starts at 4 * 10 = 40,
    // and three likes from the player make it 43. A password of 0 means an open door, and the
    // room's id is 1 for every owner.
    const uint32_t popularity = owner.id % 100 * 10 + (likes == player.likes.end() ? 0 : likes->second);
    return {1, std::string(owner.nick) + "'s room", owner.id == kNell ? kPassword : 0, popularity, kSmallest};
}

// A template because the rooms go into different message types, which need only share these five
// setters.
template <class Record>
void describe(const PlayerState::Room& room, Record* into) {
    into->set_roomid(room.id);
    into->set_name(room.name);
    into->set_passwd(room.password);
    into->set_popularity(room.popularity);
    into->set_scale(room.size);
}

// The others have exactly one room, in keeping with roomOf, so the number is fixed here. Their
// clothes come from the person's record through dress, while the player's are listed piece by
// piece in the overload below.
void describe(const Person& person, homeproto::home_player_info_t* into) {
    into->set_userid(person.id);
    into->set_nick(person.nick);
    into->set_sex(person.sex);
    into->set_room_num(1);
    into->set_steward_nick("Basil");
    dress(person.clothes, into->mutable_home_cloths());
}

void describe(const PlayerState& player, homeproto::home_player_info_t* into) {
    into->set_userid(player.userId);
    into->set_nick(player.nick);
    into->set_sex(player.sex);
    into->set_roomid(player.defaultRoom);
    into->set_room_num(static_cast<uint32_t>(player.rooms.size()));
    into->set_title(player.title);
    into->set_steward_nick(player.housekeeper);
    for (const auto& worn : player.clothes) {
        auto* cloth = into->add_home_cloths();
        cloth->set_id(worn.id);
        cloth->set_cloth_id(worn.clothId);
        cloth->set_target_type(worn.worn);
    }
}

using Furnitures = google::protobuf::RepeatedPtrField<shareproto::furniture_info_t>;

// The owner is passed separately because a piece doesn't record it: the same simpleRoom pieces are
// shown under the ids of different owners.
void describe(const PlayerState::Furniture& piece, uint32_t owner, Furnitures* into) {
    auto* record = into->Add();
    record->set_id(piece.id);
    record->set_furniture_id(piece.furnitureId);
    record->set_roomid(piece.room);
    record->set_direct(piece.direction);
    record->set_x_pos(piece.x);
    record->set_y_pos(piece.y);
    record->set_z_pos(piece.z);
    record->set_userid(owner);
}

// The player's furniture for all rooms lies in one list, so a room is described by picking the
// pieces that carry its id. The couple's room works the same way with 1000.
void describeRoom(const PlayerState& player, uint32_t room, Furnitures* into) {
    for (const auto& piece : player.furniture)
        if (piece.room == room) describe(piece, player.userId, into);
}

// The values are id, furniture id, room, direction, x, y and z. This is the furniture of every
// visited home, the base of the couple's room and the first gift to the player. It stays constant;
// whoever needs another room or id changes a copy.
const std::vector<PlayerState::Furniture> simpleRoom{{1, kWallpaper, 1, 0, 0, 0, 0}, {2, kFloor, 1, 0, 0, 0, 0},
                                                     {3, kDoor, 1, 0, 4, 0, 0},      {4, kCarpet, 1, 0, 6, 6, 0},
                                                     {5, kSofa, 1, 0, 8, 4, 0},      {6, kBed, 1, 0, 12, 10, 0}};

// Lists the player and, if there is one, the host. It reads visitedHome and visitedRoom, so a
// handler that moves the player must set both before calling it.
void describeUsers(const PlayerState& player, google::protobuf::RepeatedPtrField<homeproto::home_user_info_t>* into) {
    // Generic, so that the overload of describe for the player or for a person is picked by the
    // type of who.
    auto add = [&](const auto& who, uint32_t tile) {
        auto* user = into->Add();
        describe(who, user->mutable_player());
        user->set_x_pos(tile);
        user->set_y_pos(tile);
    };
    add(player, 5);
    // In the couple's room visitedHome is the player's own id, so the host is found through the
    // partner instead. The host stands on tile 7, apart from the player on tile 5.
    if (auto* host = findPerson(player.visitedRoom == kCoupleRoom ? player.partner : player.visitedHome)) add(*host, 7);
}

// The player's own home comes from the saved state, another's from roomOf and simpleRoom. The
// visit is recorded only at the end, so a refused request leaves the player where they were.
int enterHome(Session& session, const homeproto::cs_home_enter& request, homeproto::sc_home_enter& reply) {
    PlayerState& player = session.player;
    const Person* owner = findPerson(request.userid());
    if (request.userid() == player.userId) {
        const auto* room = findRoom(player, request.roomid());
        if (!room) return kBadRequest;
        describe(player, reply.mutable_hm_player());
        describe(*room, reply.mutable_hm_base());
        describeRoom(player, room->id, reply.mutable_hm_furniture());
    } else {
        // Others have room 1 only. A request for 0 is let through as well and leads to the same
        // room.
        if (!owner || request.roomid() > 1) return kBadRequest;
        // An open room has the password 0, so there the request must carry 0 too; a number other
        // than 0 is refused.
        if (request.passwd() != roomOf(player, *owner).password) return kBadRequest;
        describe(*owner, reply.mutable_hm_player());
        describe(roomOf(player, *owner), reply.mutable_hm_base());
        for (const auto& piece : simpleRoom) describe(piece, owner->id, reply.mutable_hm_furniture());
        auto* partner = reply.mutable_common_datas()->add_common_datas();
        partner->set_data_key(kPartnerKey);
        // Tells the visitor whether this owner is their partner: the value is the player's id if
        // so, otherwise 0.
        partner->set_data_value(owner->id == player.partner ? player.userId : 0);
    }
    reply.set_is_online(true);
    player.visitedHome = request.userid();
    // Taken from the reply and not from the request, so a visit asked for as room 0 is remembered
    // as room 1.
    player.visitedRoom = reply.hm_base().roomid();
    return 0;
}

// Needs a partner that findPerson knows. The room isn't in player.rooms: its base is made up here,
// and only the pieces placed in it are kept with the player's furniture.
int enterCoupleHome(Session& session, const homeproto::cs_enter_cp_home&, homeproto::sc_enter_cp_home& reply) {
    PlayerState& player = session.player;
    const Person* partner = findPerson(player.partner);
    if (!partner) return kBadRequest;
    describe(*partner, reply.mutable_cp_info());
    describe(PlayerState::Room{kCoupleRoom, player.nick + " & " + partner->nick}, reply.mutable_hm_base());
    describeRoom(player, kCoupleRoom, reply.mutable_hm_furniture());
    // Copied by value, since simpleRoom is constant and its pieces belong to room 1; the copies
    // are moved to room 1000.
    for (auto piece : simpleRoom) {
        piece.room = kCoupleRoom;
        describe(piece, partner->id, reply.mutable_hm_furniture());
    }
    reply.set_cp_uid(player.userId);
    // The home counts as the player's own and only the room number marks it as shared. Both must
    // be set before describeUsers, which picks the partner as host by that number.
    player.visitedHome = player.userId;
    player.visitedRoom = kCoupleRoom;
    describeUsers(player, reply.mutable_users());
    return 0;
}

int listUsers(Session& session, const homeproto::cs_home_get_user_list&, homeproto::sc_home_get_user_list& reply) {
    describeUsers(session.player, reply.mutable_users());
    return 0;
}

// The request's position is accepted as it is and echoed back to the player.
int walk(Session& session, const homeproto::cs_home_walk& request, homeproto::sc_home_walk& reply) {
    reply.set_userid(session.player.userId);
    reply.set_x_pos(request.x_pos());
    reply.set_y_pos(request.y_pos());
    if (findPerson(session.player.visitedHome)) {  // keeps the guest company
        // The host's step starts as a copy of the player's and ends one tile further in x: a walk
        // to x 4 brings the host to 5. It is pushed as a message of its own, because the reply
        // describes only the player.
        homeproto::sc_home_walk host = reply;
        host.set_userid(session.player.visitedHome);
        host.set_x_pos(request.x_pos() + 1);
        session.push(10017, host);
    }
    return 0;
}

// Mostly echoes the request, so that the client can play the action. The owner comes from the
// recorded visit and not from the request.
int useFurniture(Session& session, const homeproto::cs_home_interactive& request,
                 homeproto::sc_home_interactive& reply) {
    constexpr uint32_t kBubbleGold = 5;
    reply.set_userid(session.player.userId);
    reply.set_id(request.id());
    reply.set_furniture_id(request.furniture_id());
    reply.set_extra(request.extra());
    reply.set_op_type(request.op_type());
    reply.set_owner_id(session.player.visitedHome);
    reply.set_bubble(request.bubble());
    // Popping a bubble earns 5 gold, anything else 0. The purse is raised by the figure in the
    // reply, so the two can't differ.
    reply.set_money(request.bubble() ? kBubbleGold : 0);
    session.player.money += reply.money();
    return 0;
}

// The reply must be filled before the visit is cleared, or it would name room 0.
int leave(Session& session, const homeproto::cs_home_leave&, homeproto::sc_home_leave& reply) {
    reply.set_userid(session.player.userId);
    reply.set_roomid(session.player.visitedRoom);
    session.player.visitedHome = session.player.visitedRoom = 0;
    return 0;
}

// An id that is neither the player nor a known person gives an empty list and not an error.
int listRooms(Session& session, const homeproto::cs_home_get_home_info& request,
              homeproto::sc_home_get_home_info& reply) {
    if (request.userid() == session.player.userId)
        for (const auto& room : session.player.rooms) describe(room, reply.add_rooms());
    else if (auto* owner = findPerson(request.userid()))
        describe(roomOf(session.player, *owner), reply.add_rooms());
    return 0;
}

int nameRoom(Session& session, const homeproto::cs_home_set_info& request, homeproto::sc_home_set_info& reply) {
    auto* room = findRoom(session.player, request.roomid());
    if (!room) return kBadRequest;
    // The name changes only if the request has one, whereas the password is overwritten each time.
    // A password of 0 unlocks the room and is left out of the reply.
    if (request.has_name()) room->name = request.name();
    room->password = request.passwd();
    reply.set_roomid(room->id);
    reply.set_name(room->name);
    if (room->password) reply.set_passwd(room->password);
    return 0;
}

// A like for the player's own room raises the popularity stored with it. One for another person is
// counted by owner in player.likes, from where roomOf adds it to the popularity it computes.
// Either way the player earns 10 gold and one flowerFood.
int like(Session& session, const homeproto::cs_home_add_popularity& request, homeproto::sc_home_add_popularity& reply) {
    constexpr uint32_t kThanks = 10;
    PlayerState& player = session.player;
    if (auto* room = request.userid() == player.userId ? findRoom(player, request.roomid()) : nullptr)
        ++room->popularity;
    else if (findPerson(request.userid()))
        ++player.likes[request.userid()];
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

// Shows everybody's home with its one room.
int listHomes(Session& session, const onlineproto::cs_get_home_list&, onlineproto::sc_get_home_list& reply) {
    for (const Person& owner : people()) {
        auto* home = reply.add_home_list();
        home->mutable_user()->set_userid(owner.id);
        home->mutable_user()->set_nick(owner.nick);
        home->mutable_user()->set_sex(owner.sex);
        home->mutable_user()->set_default_room_id(1);
        dress(owner.clothes, home->mutable_cloth()->mutable_cloths());
        auto* room = home->add_home();
        describe(roomOf(session.player, owner), room);
        // The owner is at home and counts as one; the player makes it two in the home being
        // visited.
        room->set_player_num(session.player.visitedHome == owner.id ? 2 : 1);
    }
    return 0;
}

int countVisitors(Session& session, const homeproxyproto::homepx_cs_get_home_users_num& request,
                  homeproxyproto::homepx_sc_get_home_users_num& reply) {
    for (const auto& home : request.users()) {
        auto* visitors = reply.add_users();
        visitors->set_user_id(home.user_id());
        // Adds two yes-or-no answers: a known person is at home, and the player is visiting. The
        // home being visited thus gives 2, another known person's 1, and an unknown id without a
        // visit 0.
        visitors->set_num((findPerson(home.user_id()) != nullptr) + (session.player.visitedHome == home.user_id()));
    }
    return 0;
}

// What came from the bag gets its id here; what goes back there loses it.
int furnish(PlayerState& player, const Furnitures& changes, Furnitures* into) {
    // Changes go to a copy, and the records for the client to a separate list. Both are handed
    // over only after the last change has passed, so a refusal halfway leaves the furniture as it
    // was. Only lastFurnitureUid may have moved on, which merely skips some ids.
    auto pieces = player.furniture;
    Furnitures result;
    for (const auto& change : changes) {
        auto known = std::ranges::find(pieces, change.id(), &PlayerState::Furniture::id);
        PlayerState::Furniture piece{change.id(),    change.furniture_id(), change.roomid(), change.direct(),
                                     change.x_pos(), change.y_pos(),        change.z_pos()};
        // An id that isn't among the placed pieces means a piece from the bag. It must name a
        // room, and the pieces of its kind in all rooms must be fewer than the player owns: with
        // two owned and two standing, a third is refused.
        if (known == pieces.end()) {
            auto placed = std::ranges::count(pieces, piece.furnitureId, &PlayerState::Furniture::furnitureId);
            if (piece.room == 0 || placed >= player.count(piece.furnitureId)) return kBadRequest;
            // The client's id is replaced by a fresh one, and the record below carries it back, so
            // the client can name the piece in its next change.
            piece.id = ++player.lastFurnitureUid;
            pieces.push_back(piece);
        } else if (piece.room == 0) {
            pieces.erase(known);
        } else {
            *known = piece;
        }
        // One record for each change, in the order of the request, including pieces that went back
        // to the bag.
        describe(piece, player.userId, &result);
    }
    player.furniture = std::move(pieces);
    into->Swap(&result);
    return 0;
}

int saveFurniture(Session& session, const homeproto::cs_home_save_furniture& request,
                  homeproto::sc_home_save_furniture& reply) {
    return furnish(session.player, request.furnitures(), reply.mutable_furnitures());
}

// The same as saveFurniture but for the message types: each piece names its own room, so the
// couple's room needs no separate store.
int saveCoupleFurniture(Session& session, const homeproto::cs_cp_home_save_furniture& request,
                        homeproto::sc_cp_home_save_furniture& reply) {
    return furnish(session.player, request.furnitures(), reply.mutable_furnitures());
}

// Answers with an empty reply; having a partner is the one condition.
int beginDecorating(Session& session, const homeproto::cs_move_cp_home_furniture&,
                    homeproto::sc_move_cp_home_furniture&) {
    return session.player.partner ? 0 : kBadRequest;
}

int sellRoom(Session& session, const onlineproto::cs_home_buy_room& request, onlineproto::sc_home_buy_room& reply) {
    PlayerState& player = session.player;
    // Rooms are sold strictly in order, which keeps their ids without gaps: with two rooms only
    // number 3 is accepted, and after the fifth none. The test comes before take, so a refusal
    // costs nothing.
    if (request.roomid() != player.rooms.size() + 1 || request.roomid() > kMostRooms) return kBadRequest;
    if (!take(player, {{PlayerState::kGold, kRoomPrice}})) return kTooExpensive;
    player.rooms.push_back({request.roomid(), player.nick});
    reply.set_roomid(request.roomid());
    reply.set_costmoney(kRoomPrice);
    reply.set_costdiamond(0);
    return 0;
}

// The request names no room: the one the player stands in is meant, and only in their own home.
// The shared room isn't in player.rooms, so findRoom doesn't find it there.
int expand(Session& session, const onlineproto::cs_home_expand&, onlineproto::sc_home_expand& reply) {
    PlayerState& player = session.player;
    auto* room = player.visitedHome == player.userId ? findRoom(player, player.visitedRoom) : nullptr;
    // Checked before paying. A room of 24 grows to 26, and at 26 it is refused without taking
    // gold.
    if (!room || room->size >= kLargest) return kBadRequest;
    if (!take(player, {{PlayerState::kGold, kExpansionPrice}})) return kTooExpensive;
    room->size += 2;
    reply.set_roomid(room->id);
    reply.set_scale(room->size);
    reply.set_costmoney(kExpansionPrice);
    return 0;
}

// The room must be one of the player's own; its id is later shown in the player's record by
// describe.
int setDefaultRoom(Session& session, const onlineproto::cs_set_default_room& request,
                   onlineproto::sc_set_default_room& reply) {
    if (!findRoom(session.player, request.roomid())) return kBadRequest;
    session.player.defaultRoom = request.roomid();
    reply.set_roomid(request.roomid());
    return 0;
}

int furnishFirstRoom(Session& session, const onlineproto::cs_select_default_room& request,
                     onlineproto::sc_select_default_room& reply) {
    PlayerState& player = session.player;
    if (!firstTime(player, 1047, 0)) return kBadRequest;
    reply.set_roomid(request.roomid());
    for (PlayerState::Furniture piece : simpleRoom) {
        // The item is given as well as placed, because furnish compares the placed pieces of a
        // kind with the number owned. Without it, placing another of that kind would be refused
        // one piece too early.
        giveAndList(player, {{piece.furnitureId, 1}}, reply.mutable_item_list());
        // The ids 1 to 6 of simpleRoom are replaced by the player's own running numbers, as
        // furnish finds pieces by id and needs them unique.
        piece.id = ++player.lastFurnitureUid;
        player.furniture.push_back(piece);
        describe(piece, player.userId, reply.mutable_furniture_list()->mutable_furnitures());
    }
    return 0;
}

// Ties each request's number to its handler. The 10017 that walk pushes isn't listed, since it
// goes only to the client.
const Answers answers{{1002, enterHome},
                      {1004, like},
                      {1015, expand},
                      {1016, sellRoom},
                      {1017, setDefaultRoom},
                      {1033, useFurniture},
                      {1045, listHomes},
                      {1047, furnishFirstRoom},
                      {1049, nameRoom},
                      {1156, enterCoupleHome},
                      {10001, listUsers},
                      {10005, saveFurniture},
                      {10007, walk},
                      {10008, leave},
                      {10011, listRooms},
                      {10012, countVisitors},
                      {10021, beginDecorating},
                      {10022, saveCoupleFurniture}};

}  // namespace
