// What a new player is given on the way through the guide.
#include "Classes/core/player/Counters.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Session.h"
#include "demo/features/rooms/Share.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

int furnishFirstRoom(Session& session, const onlineproto::cs_select_default_room& request,
                     onlineproto::sc_select_default_room& reply) {
    constexpr uint32_t kStyles[] = {100'001, 100'015, 100'014};  // sweet, fresh and rural: wallpapers
    reply.set_roomid(request.roomid());
    if (!firstTime(session.player, cmd::kChooseFirstRoom, 0))
        return 0;  // the answer or the checkpoint was lost: no second gift
    for (const auto& piece : furnishSimply(session.player, kStyles[request.roomid() % std::size(kStyles)])) {
        list({{piece.furnitureId, 1}}, reply.mutable_item_list());
        describePiece(piece, session.player.userId, reply.mutable_furniture_list()->mutable_furnitures());
    }
    return 0;
}

const Answers answers{{cmd::kChooseFirstRoom, furnishFirstRoom}};

// Only who makes a role is led through the tour.
constexpr uint32_t kFinished = 12;
const Owns everybody{[](PlayerState& player) { player.commonData[counter::kGuideCheckPoint] = kFinished; }};

// The housekeeper is of the other sex, and comes into the home only when dressed.
void beginTour(Session& session) {
    constexpr uint32_t kGirl = 1, kOnHousekeeper = 2;
    PlayerState& player = session.player;
    player.commonData[counter::kGuideCheckPoint] = 0;
    if (player.sex == kGirl)
        player.giveAndWear({201'206, 200'030, 200'410, 200'412, 200'409, 200'513}, kOnHousekeeper);
    else
        player.giveAndWear({200'005, 200'022, 200'335, 200'336, 200'627}, kOnHousekeeper);
}

const Afterwards begin{{cmd::kCreateRole, beginTour}};

}  // namespace
