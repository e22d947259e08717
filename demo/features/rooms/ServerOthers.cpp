// What the others do in the room that the player is in: the host of a visited home, or the partner.
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Player.h"
#include "demo/features/rooms/Share.h"
#include "demo/server/People.h"
#include "demo/server/Samples.h"
#include "home.pb.h"
#include "share.pb.h"

namespace {

const RoomShare& place(const Session& session) { return session.player.share<RoomShare>(); }
bool isVisiting(const Session& session) { return findPerson(place(session).visitedHome); }

void like(Session& session) {
    if (!place(session).visitedHome) return;
    ++session.player.flowerFood;
    homeproto::sc_home_add_popularity push;
    push.set_userid(place(session).visitedHome);
    push.set_roomid(place(session).visitedRoom);
    push.set_add_popularity(1);
    session.push(cmd::kHomeLiked, push);
}

void expand(Session& session) {
    if (!isVisiting(session)) return;
    homeproto::sc_home_expand_info_sync push;
    push.set_userid(place(session).visitedHome);
    push.set_roomid(place(session).visitedRoom);
    push.set_scale(RoomShare::kSmallest + 2);
    session.push(cmd::kHomeExpanded, push);
}

// Of a simple room, the bed goes two tiles further and the sofa into the bag.
template <class Push>
void rearrange(Session& session, int cmd, std::vector<PlayerState::Furniture>& pieces, uint32_t owner) {
    PlayerState::Furniture &sofa = pieces.at(4), &bed = pieces.at(5);
    sofa.room = 0;
    bed.y = simpleRoom()[5].y + 2;
    Push push;
    describePiece(sofa, owner, push.mutable_furnitures());
    describePiece(bed, owner, push.mutable_furnitures());
    session.push(cmd, push);
}

void hostRearranges(Session& session) {
    auto pieces = simpleRoom();
    if (isVisiting(session))
        rearrange<homeproto::sc_home_save_furniture>(session, 10016, pieces, place(session).visitedHome);
}

void partnerRearranges(Session& session) {
    auto& pieces = session.player.share<RoomShare>().partnersPieces;
    if (place(session).visitedRoom == RoomShare::kOfCouple && !pieces.empty())
        rearrange<homeproto::sc_cp_home_save_furniture>(session, 10023, pieces, session.player.partner());
}

void setPassword(Session& session) {
    if (isVisiting(session)) session.push(cmd::kHomeLocked, shareproto::sc_null());
}

void wearTitle(Session& session) {
    if (!isVisiting(session)) return;
    shareproto::sc_sync_new_title push;
    push.set_userid(place(session).visitedHome);
    push.set_title(2);
    session.push(cmd::kTitleChangedAtHome, push);
}

const Samples samples{{cmd::kHomeLiked, like},
                      {cmd::kHomeExpanded, expand},
                      {cmd::kFurnitureSaved, hostRearranges},
                      {cmd::kCoupleFurnitureSaved, partnerRearranges},
                      {cmd::kHomeLocked, setPassword},
                      {cmd::kTitleChangedAtHome, wearTitle},
                      {cmd::kCoupleFurnitureTakenOut, giveUpCoupleHome}};

}  // namespace

void giveUpCoupleHome(Session& session) {
    std::erase_if(session.player.furniture, [](const auto& piece) { return piece.room == RoomShare::kOfCouple; });
    session.player.share<RoomShare>().partnersPieces.clear();
    session.player.share<RoomShare>().couplesRoom = {RoomShare::kOfCouple, ""};
    homeproto::sc_home_sync_cp_furniture_change push;
    push.set_sync_type(homeproto::FURNITURE_RECYCLE);
    push.set_player_uid(session.player.userId);
    session.push(cmd::kCoupleFurnitureTakenOut, push);
}
