// What the town's characters think of the player.
#include "demo/features/npcs/Share.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kGiftsADay = 5;

void describe(PlayerState& player, uint32_t npc, onlineproto::npc_love_info_t* into) {
    const auto& feelings = player.share<NpcShare>().characters[npc];
    into->set_npc_id(npc);
    into->set_love_value(feelings.love);
    into->set_reward_flag(feelings.rewards);
    into->set_inviate_flag(feelings.invited);
}

int tellLove(Session& session, const onlineproto::cs_get_npc_love_infos&, onlineproto::sc_get_npc_love_infos& reply) {
    reply.set_inviate_times(0);
    reply.set_gift_times(session.player.share<NpcShare>().giftsToday);
    for (const auto& [npc, feelings] : session.player.share<NpcShare>().characters)
        describe(session.player, npc, reply.add_npc_love_infos());
    return 0;
}

int takeGifts(Session& session, const onlineproto::cs_add_npc_love_value_by_send_gift& request,
              onlineproto::sc_add_npc_love_value_by_send_gift& reply) {
    auto& npcs = session.player.share<NpcShare>();
    Amounts gifts;
    int32_t count = 0;
    for (const auto& item : request.items()) {
        if (item.count() < 1) return kBadRequest;
        gifts.push_back({item.item_id(), item.count()});
        count += item.count();
    }
    if (gifts.empty() || npcs.giftsToday >= kGiftsADay) return kBadRequest;
    if (!take(session.player, gifts)) return kTooExpensive;
    npcs.characters[request.npc_id()].love += static_cast<uint32_t>(count) * 10;
    describe(session.player, request.npc_id(), reply.mutable_npc_love_info());
    reply.set_times(++npcs.giftsToday);
    list(gifts, reply.mutable_del_items());
    return 0;
}

int comeHome(Session& session, const onlineproto::cs_add_npc_love_value_by_inviate_npc& request,
             onlineproto::sc_add_npc_love_value_by_inviate_npc& reply) {
    auto& feelings = session.player.share<NpcShare>().characters[request.npc_id()];
    if (feelings.invited) return kBadRequest;
    feelings.invited = true;
    feelings.love += 20;
    describe(session.player, request.npc_id(), reply.mutable_npc_love_info());
    reply.set_inviate_times(1);
    giveAndList(session.player, {{300'013, 1}}, reply.mutable_add_items());
    return 0;
}

int rewardLove(Session& session, const onlineproto::cs_get_reward_npc_love& request,
               onlineproto::sc_get_reward_npc_love& reply) {
    constexpr uint32_t kNeeded = 50;
    auto& feelings = session.player.share<NpcShare>().characters[request.npc_id()];
    if (feelings.love < kNeeded || feelings.rewards) return kBadRequest;
    feelings.rewards = 1;
    reply.set_npc_id(request.npc_id());
    giveAndList(session.player, {{request.item_id(), 1}}, reply.mutable_add_items());
    return 0;
}

const Answers answers{{1035, tellLove}, {1036, takeGifts}, {1037, comeHome}, {1113, rewardLove}};

}  // namespace
