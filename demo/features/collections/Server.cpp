// Achievements and collections.
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kShopping = 71'001'001, kStage = 1 << 24;

int grant(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply,
          uint32_t value, const Amounts& reward) {
    session.setData(request.event_id(), value);
    reply.set_event_id(request.event_id());
    reply.set_type(request.type());
    giveAndList(session.player, reward, reply.mutable_reward_items());
    return 0;
}

int claimStage(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply) {
    XmlTable table("table/achievement.xml");
    const Amounts rewards = amounts(findRow(table.root(), request.event_id(), "id").text("reward"));
    const uint32_t value = session.player.commonData[request.event_id()];
    if (value / kStage >= rewards.size()) return kBadRequest;
    return grant(session, request, reply, value + kStage, {rewards[value / kStage]});
}

int claimSuit(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply) {
    XmlTable table("table/collection.xml");
    XmlRow row = findRow(table.root(), request.event_id(), "id");
    if (!row || session.player.commonData[request.event_id()]) return kBadRequest;
    return grant(session, request, reply, 1, amounts(row.text("reward")));
}

void countPurchase(Session& session) { session.setData(kShopping, session.player.commonData[kShopping] + 1); }

const Answers answers{{1027, 1, claimStage}, {1027, 2, claimSuit}};
const Afterwards counters{{1005, Session::Deed(countPurchase)}};

}  // namespace
