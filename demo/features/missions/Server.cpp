// Story missions: what they cost, how an outfit is graded, and what it brings.
#include <algorithm>

#include "demo/features/missions/Share.h"
#include "demo/server/Trade.h"
#include "online.pb.h"
#include "player.pb.h"

namespace {

constexpr int kStaminaForOne = 5, kRounds = 5;
constexpr uint32_t kGold = 100, kExperience = 20, kSilk = 300'002;

template <class Request>
MissionShare::Mission missionOf(const Request& request) {
    return {request.big_level_id(), request.level_id(), request.level_type()};
}

bool passed(const PlayerState& player, const MissionShare::Mission& mission) {
    auto grade = player.share<MissionShare>().grades.find(mission);
    return grade != player.share<MissionShare>().grades.end() && grade->second >= 2;
}

void earn(PlayerState& player, uint32_t round, onlineproto::cleanout_items_t* into) {
    into->set_cleanout_num(round);
    into->set_add_exp(kExperience);
    into->set_add_money(kGold);
    give(player, {{PlayerState::kExperience, kExperience}, {PlayerState::kGold, kGold}});
    giveAndList(player, {{kSilk, 1}}, into->mutable_add_items());
}

int begin(Session& session, const onlineproto::cs_checkpoint_challenge&, onlineproto::sc_checkpoint_challenge&) {
    return session.player.stamina < kStaminaForOne ? kNoStamina : 0;
}

// Every cloth counts; four of them pass, eight are perfect.
int grade(Session& session, const onlineproto::cs_checkpoint_grade& request, onlineproto::sc_checkpoint_grade& reply) {
    PlayerState& player = session.player;
    for (uint32_t cloth : request.cloths_id())
        if (player.count(cloth) < 1) return kBadRequest;
    if (!take(player, {{PlayerState::kStamina, kStaminaForOne}})) return kNoStamina;

    const auto clothes = static_cast<uint32_t>(request.cloths_id_size());
    const uint32_t result = std::clamp(clothes / 2, 1u, 5u);
    uint32_t& best = player.share<MissionShare>().grades[missionOf(request)];
    best = std::max(best, result);
    reply.set_power(player.stamina);
    reply.set_level_evaluation(result);
    for (uint32_t round = 1; round <= kRounds; ++round) {
        auto* scores = reply.mutable_round_list()->add_round_info();
        scores->mutable_user_info()->set_base_score(clothes * 100 + round);
        scores->mutable_user_info()->set_final_score(clothes * 100 + round);
        scores->mutable_competitor_info()->set_base_score(350);
        scores->mutable_competitor_info()->set_final_score(350);
        reply.set_total_score(reply.total_score() + clothes * 100 + round);
    }
    if (result >= 2) earn(player, 1, reply.add_items());
    return 0;
}

int sweep(Session& session, const onlineproto::cs_checkpoint_cleanout& request,
          onlineproto::sc_checkpoint_cleanout& reply) {
    const uint32_t sweeps = request.cleanout_type();
    auto best = session.player.share<MissionShare>().grades.find(missionOf(request));
    if (best == session.player.share<MissionShare>().grades.end() || best->second < 3 || sweeps < 1 || sweeps > 10)
        return kBadRequest;
    if (!take(session.player, {{PlayerState::kStamina, kStaminaForOne * static_cast<int>(sweeps)}})) return kNoStamina;
    for (uint32_t round = 1; round <= sweeps; ++round) earn(session.player, round, reply.add_items());
    reply.set_power(session.player.stamina);
    return 0;
}

int rewardStars(Session& session, const onlineproto::cs_checkpoint_get_s_reward& request,
                onlineproto::sc_checkpoint_get_s_reward& reply) {
    uint32_t stars = 0;
    for (const auto& [mission, best] : session.player.share<MissionShare>().grades)
        if (mission[0] == request.big_level_id()) stars += best - 1;
    if (stars < request.s_count() || !firstTime(session.player, 1012, request.big_level_id(), request.s_count()))
        return kBadRequest;
    reply.set_big_level_id(request.big_level_id());
    reply.set_s_count(request.s_count());
    giveAndList(session.player, {{PlayerState::kDiamonds, 10}}, reply.mutable_add_items());
    return 0;
}

int rewardPassing(Session& session, const onlineproto::cs_checkpoint_get_level_reward& request,
                  onlineproto::sc_checkpoint_get_level_reward& reply) {
    const uint32_t number = request.level_id() * 2 + request.level_type();
    if (!passed(session.player, missionOf(request)) || !firstTime(session.player, 1040, request.big_level_id(), number))
        return kBadRequest;
    reply.set_big_level_id(request.big_level_id());
    reply.set_level_id(request.level_id());
    reply.set_level_type(request.level_type());
    giveAndList(session.player, {{PlayerState::kGold, 300}, {kSilk, 2}}, reply.mutable_add_items());
    return 0;
}

int sellTries(Session& session, const onlineproto::cs_buy_faerie_times&, onlineproto::sc_buy_faerie_times&) {
    constexpr int kPrice = 20;
    if (session.player.diamonds < kPrice) return kTooExpensive;
    changeValue(session, PlayerState::kDiamonds, -kPrice);
    return 0;
}

int unlockRecommended(Session& session, const onlineproto::cs_buy_recommend& request, onlineproto::sc_buy_recommend&) {
    const uint32_t mission = (request.level_id() * 2 + request.level_type()) * 100 + request.index();
    return firstTime(session.player, 1170, request.big_level_id(), mission) ? 0 : kBadRequest;
}

const Answers answers{{1010, grade},         {1011, begin},     {1012, rewardStars},      {1013, sweep},
                      {1040, rewardPassing}, {1044, sellTries}, {1170, unlockRecommended}};

// As far as the last row of "unlock.xml" asks.
const Owns advanced{"advanced", [](PlayerState& player) {
                        constexpr uint32_t kChaptersPassed = 70'000'000, kMissionsPassed = 70'000'001;
                        player.commonData[kChaptersPassed] = 1;
                        player.commonData[kMissionsPassed] = 3;
                    }};

}  // namespace
