// Achievements and collections.
#include <utility>

#include "Classes/core/util/Text.h"
#include "Classes/net/cmd/Arena.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/net/cmd/Home.h"
#include "Classes/net/cmd/Mission.h"
#include "Classes/net/cmd/Player.h"
#include "Classes/net/cmd/Town.h"
#include "demo/server/Trade.h"
#include "online.pb.h"

namespace {

// An achievement's value is its stage times this, plus its progress.
constexpr uint32_t kStage = 1 << 24;
enum Achievement : uint32_t {
    kPurchases = 71'001'001,
    kDaysSigned = 71'001'002,
    kMeals = 71'001'003,
    kOutfits = 71'001'004,
    kMissions = 71'002'001,
    kSweeps = 71'002'002,
    kDuels = 71'003'001,
    kVisits = 71'004'001,
    kDraws = 71'005'001,
    kDigs = 71'006'001,
};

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
    XmlRow row = findRow(table.root(), request.event_id(), "id");
    const Amounts rewards = amounts(row.text("reward"));
    const std::vector<int> targets = numbersIn(row.text("conditions"));
    const uint32_t value = session.player.data(request.event_id()), stage = value / kStage;
    if (stage >= std::min(rewards.size(), targets.size()) || std::cmp_less(value % kStage, targets[stage]))
        return kBadRequest;
    return grant(session, request, reply, value + kStage, {rewards[stage]});
}

int claimSuit(Session& session, const onlineproto::cs_get_reward& request, onlineproto::sc_get_reward& reply) {
    XmlTable table("table/collection.xml"), suits("table/suits.xml");
    XmlRow row = findRow(table.root(), request.event_id(), "id");
    if (!row || session.player.data(request.event_id())) return kBadRequest;
    for (uint32_t cloth : numbersIn(findRow(suits.root(), row.number("suitID")).text("PartID")))
        if (session.player.count(cloth) < 1) return kBadRequest;
    return grant(session, request, reply, 1, amounts(row.text("reward")));
}

const Answers answers{{cmd::kTakeReward, 1, claimStage}, {cmd::kTakeReward, 2, claimSuit}};

Session::Deed count(Achievement achievement) {
    return [achievement](Session& session) { session.setData(achievement, session.player.data(achievement) + 1); };
}

const Afterwards counters{{cmd::kBuyProduct, count(kPurchases)},
                          {cmd::kSignIn, count(kDaysSigned)},
                          {cmd::kTakeDailyStamina, count(kMeals)},
                          {cmd::kChangeClothes, count(kOutfits)},
                          {cmd::kGradeMission, count(kMissions)},
                          {cmd::kSweepMission, count(kSweeps)},
                          {cmd::kDuel, count(kDuels)},
                          {cmd::kEnterHome, count(kVisits)},
                          {cmd::kDrawCapsule, count(kDraws)},
                          {cmd::kDig, count(kDigs)}};

const Owns advanced{"advanced", [](PlayerState& player) {
                        player.commonData[kDaysSigned] = kStage + 4;
                        player.commonData[kMeals] = kStage + 1;
                        player.commonData[kOutfits] = 3;
                        player.commonData[kMissions] = kStage + 12;
                        player.commonData[kVisits] = 1;
                    }};

}  // namespace
