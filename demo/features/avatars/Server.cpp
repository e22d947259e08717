// The guest: comes in, lies down on the bed, says something, gives a like and leaves.
#include <algorithm>
#include <array>

#include "Classes/net/cmd/Chat.h"
#include "Classes/net/cmd/Courtyard.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Town.h"
#include "demo/features/avatars/Share.h"
#include "demo/features/rooms/Share.h"
#include "demo/server/Answers.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "home.pb.h"
#include "share.pb.h"

namespace {

constexpr uint32_t kBed = 100'008, kToLieOn = 2;
constexpr uint32_t kDoorX = 4, kDoorY = 0;

const PlayerState::Furniture* findBed(const PlayerState& player) {
    auto bed = std::ranges::find_if(player.furniture, [&](const auto& piece) {
        return piece.furnitureId == kBed && piece.room == player.share<RoomShare>().visitedRoom;
    });
    return bed == player.furniture.end() ? nullptr : &*bed;
}

Standings& present(Session& session) { return session.player.share<RoomShare>().present; }

// Nowhere, when he has left meanwhile.
Standing& placeOfGuest(Session& session) {
    static Standing nowhere;
    const auto guest = present(session).find(AvatarShare::kGuest);
    return guest == present(session).end() ? nowhere : guest->second;
}

void walkTo(Session& session, uint32_t x, uint32_t y) {
    homeproto::sc_home_walk walk;
    walk.set_userid(AvatarShare::kGuest);
    walk.set_x_pos(x);
    walk.set_y_pos(y);
    placeOfGuest(session) = {x, y};
    session.push(cmd::kUserWalkedAtHome, walk);
}

void goToDoor(Session& session) { walkTo(session, kDoorX, kDoorY); }

void comeIn(Session& session) {
    session.player.share<AvatarShare>().guestHasCome = true;
    const Person& guest = *findPerson(AvatarShare::kGuest);
    homeproto::sc_home_enter_broadcast entry;
    auto* info = entry.mutable_home_player_info();
    info->set_userid(guest.id);
    info->set_nick(guest.nick);
    info->set_sex(guest.sex);
    dress(guest.clothes, info->mutable_home_cloths());
    present(session)[guest.id] = {};
    session.push(cmd::kUserEnteredHome, entry);
    goToDoor(session);  // the first walk says where somebody stands
}

void goToBed(Session& session) {
    if (const auto* bed = findBed(session.player)) walkTo(session, bed->x, bed->y);
}

void lieDown(Session& session) {
    const auto* bed = findBed(session.player);
    if (!bed) return;
    homeproto::sc_home_interactive use;
    use.set_userid(AvatarShare::kGuest);
    use.set_id(bed->id);
    use.set_furniture_id(bed->furnitureId);
    use.set_extra(1);
    use.set_op_type(kToLieOn);
    Standing& place = placeOfGuest(session);
    place = {place.x, place.y, bed->id, use.extra()};
    session.push(cmd::kUserUsedFurniture, use);
}

void speak(Session& session) {
    shareproto::cs_chat line;
    line.mutable_chat()->set_send_id(AvatarShare::kGuest);
    line.mutable_chat()->set_send_nick(findPerson(AvatarShare::kGuest)->nick);
    line.mutable_chat()->set_chat("这张床真舒服");
    session.push(cmd::kUserChattedAtHome, line);
}

void like(Session& session) {
    auto* room = findRoom(session.player, session.player.share<RoomShare>().visitedRoom);
    if (!room) return;
    ++room->popularity;
    ++session.player.flowerFood;
    homeproto::sc_home_add_popularity liked;
    liked.set_userid(session.player.userId);
    liked.set_roomid(room->id);
    liked.set_add_popularity(1);
    liked.set_money(0);
    session.push(cmd::kHomeLiked, liked);
}

void leave(Session& session) {
    homeproto::sc_home_leave leaving;
    leaving.set_userid(AvatarShare::kGuest);
    leaving.set_roomid(session.player.share<RoomShare>().visitedRoom);
    present(session).erase(AvatarShare::kGuest);
    session.push(cmd::kUserLeftHome, leaving);
}

// After a broken line he goes on where he was.
void expectGuest(Session& session) {
    struct Step {
        float pause;  // before it, in seconds
        void (*deed)(Session&);
    };
    static constexpr std::array<Step, 7> kVisit{
        {{0, comeIn}, {1, goToBed}, {6, lieDown}, {1, speak}, {4, like}, {1, goToDoor}, {6, leave}}};

    auto& share = session.player.share<AvatarShare>();
    if (share.guestHasCome && share.step == 0) return;
    const Step& step = kVisit[share.step];
    const float pause = share.step == 0 ? share.guestComesAfter : step.pause;
    session.after(pause, [turn = ++share.turn, deed = step.deed](Session& later) {
        auto& share = later.player.share<AvatarShare>();
        if (share.turn != turn || later.player.share<RoomShare>().visitedHome != later.player.userId) return;
        deed(later);
        share.step = (share.step + 1) % kVisit.size();
        expectGuest(later);
    });
}

void endVisit(Session& session) {
    if (present(session).contains(AvatarShare::kGuest)) return;  // the player has come into the same room once more
    auto& share = session.player.share<AvatarShare>();
    share.step = 0;
    ++share.turn;
}

const Afterwards visits{{cmd::kEnterHome, endVisit},
                        {cmd::kEnterTown, endVisit},
                        {cmd::kEnterCoupleHome, endVisit},
                        {cmd::kEnterCourtyard, endVisit},
                        {cmd::kGetRoomUsers, expectGuest}};

const Samples samples{{cmd::kUserEnteredHome, comeIn},
                      {cmd::kUserWalkedAtHome, goToBed},
                      {cmd::kUserLeftHome, leave},
                      {cmd::kUserUsedFurniture, lieDown},
                      {cmd::kUserChattedAtHome, speak}};

}  // namespace
