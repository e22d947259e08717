// What is bought for diamonds, and the gifts for signing in and topping up.
#include "demo/features/arena/Share.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

constexpr uint32_t kDailySignUp = 11'000'004, kFirstPowerMark = 11'000'005, kSignCount = 70'000'028,
                   kSignAccumulated = 70'000'031;

int sellPrivilege(Session& session, const onlineproto::cs_vip_buy_privilege& request,
                  onlineproto::sc_vip_buy_privilege& reply) {
    constexpr int kPrice = 20;
    constexpr uint32_t kBuyStamina = 1, kBuyGold = 2, kBuyDuels = 3, kBuyDigs = 9, kDigsLeft = 70'000'032;
    if (session.player.diamonds < kPrice) return kTooExpensive;
    changeValue(session, PlayerState::kDiamonds, -kPrice);
    reply.set_id(request.id());
    reply.set_cost_type(PlayerState::kDiamonds);
    reply.set_cost_value(kPrice);
    reply.set_add_value(1);
    if (request.id() == kBuyStamina) changeValue(session, PlayerState::kStamina, 30);
    if (request.id() == kBuyGold) changeValue(session, PlayerState::kGold, 2000);
    if (request.id() == kBuyDuels) ++session.player.share<ArenaShare>().duelsLeft;
    if (request.id() == kBuyDigs) ++session.player.commonData[kDigsLeft];
    return 0;
}

int giveFreeItem(Session& session, const onlineproto::cs_get_free_item& request, onlineproto::sc_get_free_item& reply) {
    constexpr uint32_t kClothes = 1, kMaterials = 2;
    if (request.index() != kClothes && request.index() != kMaterials) return kBadRequest;
    if (!firstTime(session.player, 1208, request.index())) return kBadRequest;
    reply.set_index(request.index());
    giveAndList(session.player,
                request.index() == kClothes ? Amounts{{200'628, 1}} : Amounts{{300'002, 5}, {300'003, 5}},
                reply.mutable_item_list());
    return 0;
}

int signUp(Session& session, const onlineproto::cs_sign_up& request, onlineproto::sc_sign_up& reply) {
    auto& data = session.player.commonData;
    if (request.type() == onlineproto::GET_DAILY_REWARD) {
        if (data[kDailySignUp]) return kBadRequest;
        data[kDailySignUp] = 1;
        ++data[kSignCount];
    } else {
        if (data[kSignAccumulated] >= data[kSignCount]) return kBadRequest;
        ++data[kSignAccumulated];
    }
    giveAndList(session.player, {{PlayerState::kGold, 200}}, reply.mutable_item_list());
    return 0;
}

int giveStamina(Session& session, const onlineproto::cs_get_power_daily& request,
                onlineproto::sc_get_power_daily& reply) {
    constexpr uint32_t kPeriods = 3;
    if (request.d_time() < 1 || request.d_time() > kPeriods) return kBadRequest;
    uint32_t& taken = session.player.commonData[kFirstPowerMark + request.d_time() - 1];
    if (taken) return kBadRequest;
    taken = 1;
    reply.set_add_power(20);
    session.player.stamina += reply.add_power();
    return 0;
}

int rewardPayment(Session& session, const onlineproto::cs_get_pay_reward& request,
                  onlineproto::sc_get_pay_reward& reply) {
    if (!firstTime(session.player, 1210, request.reward_type(), request.extra())) return kBadRequest;
    giveAndList(session.player, {{PlayerState::kDiamonds, 10}}, reply.mutable_add_items());
    return 0;
}

const Answers answers{
    {1034, sellPrivilege}, {1142, signUp}, {1208, giveFreeItem}, {1209, giveStamina}, {1210, rewardPayment}};

}  // namespace
