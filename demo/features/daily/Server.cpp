// The rewards of daily tasks.
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kOwnTask = 0, kCoupleTask = 4;

int reward(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply) {
    if (!firstTime(session.player, 1027, request.event_id(), request.type())) return kBadRequest;
    reply.set_event_id(request.event_id());
    reply.set_type(request.type());
    list({{PlayerState::kGold, 100}}, reply.mutable_reward_items());
    changeValue(session, PlayerState::kGold, 100);
    return 0;
}

const Answers answers{{1027, kOwnTask, reward}, {1027, kCoupleTask, reward}};

}  // namespace
