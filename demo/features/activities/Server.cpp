// The gifts for signing in and topping up, and the daily stamina.
#include "Classes/core/player/Counters.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Player.h"
#include "demo/features/vip/Share.h"
#include "online.pb.h"

namespace {

// Common data, named in pay_activity.xml.
constexpr uint32_t kFirstPay = 70'000'201, kMonthGiftsTaken = 70'000'202, kMonthTotal = 70'000'203;
constexpr uint32_t kPeriods = 3;
enum FirstPay : uint32_t { kNothingBought, kWaits, kTaken };

XmlRow nthRow(XmlRow rows, std::string_view name, uint32_t index) {
    for (XmlRow row : rows)
        if (row.name() == name && index-- == 0) return row;
    return XmlRow();
}

int signUp(Session& session, const onlineproto::cs_sign_up& request, onlineproto::sc_sign_up& reply) {
    XmlTable table("table/sign_up.xml");
    auto& data = session.player.commonData;
    const bool daily = request.type() == onlineproto::GET_DAILY_REWARD;
    uint32_t& taken = data[daily ? counter::kDaysSigned : counter::kSignGifts];
    XmlRow gift = nthRow(table.root(), daily ? "sign" : "total_sign", taken);
    const bool due =
        daily ? !data[counter::kSignedToday] : static_cast<int>(data[counter::kDaysSigned]) >= gift.number("sign_cnt");
    if (!gift || !due) return kBadRequest;
    ++taken;
    if (daily) data[counter::kSignedToday] = 1;
    session.pushData({counter::kSignedToday, counter::kDaysSigned, counter::kSignGifts});
    giveAndList(session.player, pairs(gift.text("reward_item")), reply.mutable_item_list());
    return 0;
}

// Twice as much on weekend evenings, as the popup promises.
uint32_t staminaOfNow() {
    constexpr int kSunday = 0, kSaturday = 6;
    const std::tm now = serverDate();
    return (now.tm_wday == kSaturday || now.tm_wday == kSunday) && now.tm_hour >= 17 && now.tm_hour != 20 ? 60 : 30;
}

int giveStamina(Session& session, const onlineproto::cs_get_power_daily& request,
                onlineproto::sc_get_power_daily& reply) {
    constexpr int kCollectedAlready = 10'090;
    if (request.d_time() < 1 || request.d_time() > kPeriods) return kBadRequest;
    const uint32_t mark = counter::kNoonPower + request.d_time() - 1;
    if (session.player.data(mark)) return kCollectedAlready;
    session.setData(mark, 1);
    reply.set_add_power(staminaOfNow());
    session.player.stamina += reply.add_power();
    return 0;
}

int rewardPayment(Session& session, const onlineproto::cs_get_pay_reward& request,
                  onlineproto::sc_get_pay_reward& reply) {
    PlayerState& player = session.player;
    if (request.reward_type() == onlineproto::PAY_FIRST) {
        if (player.data(kFirstPay) != kWaits) return kBadRequest;
        session.setData(kFirstPay, kTaken);
        giveAndList(player, {{200'584, 1}, {PlayerState::kGold, 5000}}, reply.mutable_add_items());
        return 0;
    }
    XmlTable table("table/pay_activity.xml");
    XmlRow tier = nthRow(table.root().child("MonthPay").child(0), "tier", request.extra());
    if (!tier || static_cast<int>(player.data(kMonthTotal)) < tier.number("LimitPay")) return kBadRequest;
    const uint32_t taken = player.data(kMonthGiftsTaken), bit = 1u << request.extra();
    if (taken & bit) return kBadRequest;
    session.setData(kMonthGiftsTaken, taken | bit);
    giveAndList(player, {{PlayerState::kGold, 10 * tier.number("LimitPay")}}, reply.mutable_add_items());
    return 0;
}

void countTopUp(Session& session, const onlineproto::cs_get_reward& request) {
    if (request.type() != kTopUp) return;
    if (session.player.data(kFirstPay) == kNothingBought) session.setData(kFirstPay, kWaits);
    session.setData(kMonthTotal, session.player.data(kMonthTotal) + request.event_id());
}

const Answers answers{
    {cmd::kSignIn, signUp}, {cmd::kTakeDailyStamina, giveStamina}, {cmd::kTakePaymentReward, rewardPayment}};
const Afterwards topUps{{cmd::kTakeReward, countTopUp}};

const AtLogin counters{Session::Deed([](Session& session) {
    session.pushData({counter::kSignedToday, counter::kDaysSigned, counter::kSignGifts, counter::kNoonPower,
                      counter::kEveningPower, counter::kNightPower, kFirstPay, kMonthGiftsTaken, kMonthTotal});
})};

const EachDay gifts{[](PlayerState& player) {
    for (uint32_t taken : {counter::kSignedToday, counter::kNoonPower, counter::kEveningPower, counter::kNightPower})
        player.commonData[taken] = 0;
}};

const Owns advanced{"advanced", [](PlayerState& player) {
                        player.commonData[counter::kDaysSigned] = 5;
                        player.commonData[kFirstPay] = kWaits;
                        player.commonData[kMonthTotal] = kBoughtByAdvanced;
                    }};

}  // namespace
