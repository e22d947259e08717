// Star rewards and through rewards. The server pays them; which are taken is a set of bits for each gate.
#include <algorithm>

#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/util/Bits.h"
#include "Classes/mission/MissionManager.h"

namespace {

int throughBit(int mission, int type) { return type == BRANCH_MISSION_TYPE ? mission + 16 : mission; }

SWORDTYPE earnedState(int key, int bit) {
    const auto taken = static_cast<unsigned>(MissionManager::getMissionValueByKey(key));
    return has_bit(taken, bit) ? SWORDTYPE_HASRECEIVED : SWORDTYPE_UNRECEIVE;
}

void markTaken(int key, int bit) {
    const auto taken = static_cast<unsigned>(MissionManager::getMissionValueByKey(key));
    commonDataManager::getInstance()->setCommonData(key, static_cast<int>(set_bit_true(taken, bit)));
}

// The gates of a difficulty as they should be numbered; the table may lack some of them.
std::vector<int> gateIds(const MissionManager& missions, GATETYPE type) {
    std::vector<int> ids;
    for (int n = 1; n <= missions.getMaxWorldNum(type); ++n)
        ids.push_back(type == GATE_TYPE_FAERIE ? kHardGateOffset + n : n);
    return ids;
}

std::vector<STRMISSIONBASIC> firstFew(std::vector<STRMISSIONBASIC> claimable,
                                      const std::vector<STRMISSIONBASIC>& toCome) {
    constexpr std::size_t kShown = 4;
    claimable.insert(claimable.end(), toCome.begin(), toCome.end());
    if (claimable.size() > kShown) claimable.resize(kShown);
    return claimable;
}

}  // namespace

// ---- For stars

RewardS* MissionManager::getBigGateSRewardInfo(int gate) const {
    auto* found = getBigGateInfo(gate);
    return found ? found->S_Reward.get() : nullptr;
}

Scount* MissionManager::getBigGateSRewardByGateIdAndScount(int gate, int stars) const {
    auto* rewards = getBigGateSRewardInfo(gate);
    if (!rewards) return nullptr;
    auto found = std::ranges::find(rewards->RewardSVec, stars, &Scount::count);
    return found == rewards->RewardSVec.end() ? nullptr : found->get();
}

SWORDTYPE MissionManager::getSRewardState(int gate, int stars) const {
    if (!isBigGateExist(gate)) return SWORDTYPE_UNKNOW;
    if (!isBigGateUnlocked(gate)) return SWORDTYPE_UNOPEN;
    auto* step = getBigGateSRewardByGateIdAndScount(gate, stars);
    if (!step) return SWORDTYPE_UNKNOW;
    if (getSCount(gate) < stars) return SWORDTYPE_UNOPEN;
    return earnedState(getBigGateSRewardInfo(gate)->Flag, step->countIndex);
}

bool MissionManager::hasUnReceivedSReward(int gate) const {
    auto* rewards = getBigGateSRewardInfo(gate);
    return rewards && std::ranges::any_of(rewards->RewardSVec,
                                          [&](const auto& step) { return canReceiveSReward(gate, step->count); });
}

void MissionManager::fixSRewardInfo(int gate, int stars) {
    auto* step = getBigGateSRewardByGateIdAndScount(gate, stars);
    if (step && getSCount(gate) >= stars) markTaken(getBigGateSRewardInfo(gate)->Flag, step->countIndex);
}

// Those of the hard gates are shown as rewards to come before these gates open.
std::vector<STRMISSIONBASIC> MissionManager::starRewardsIn(SWORDTYPE state) const {
    const bool claimable = state == SWORDTYPE_UNRECEIVE;
    std::vector<STRMISSIONBASIC> rewards;
    for (GATETYPE type : {GATE_TYPE_COMMON, GATE_TYPE_FAERIE}) {
        if (claimable && type == GATE_TYPE_FAERIE && !isFaerieGateOpen()) break;
        for (int gate : gateIds(*this, type)) {
            if (claimable ? !isBigGateUnlocked(gate) : !isBigGateExist(gate)) break;
            for (const auto& step : getBigGateSRewardInfo(gate)->RewardSVec)
                if (getSRewardState(gate, step->count) == state) rewards.emplace_back(gate, step->count, 0);
        }
    }
    return rewards;
}

std::vector<STRMISSIONBASIC> MissionManager::getAllUnReceivedSReward() const {
    return firstFew(starRewardsIn(SWORDTYPE_UNRECEIVE), starRewardsIn(SWORDTYPE_UNOPEN));
}

int MissionManager::getUnReceivedSRewardNum() const {
    return static_cast<int>(starRewardsIn(SWORDTYPE_UNRECEIVE).size());
}

// ---- For passing

SWORDTYPE MissionManager::getThroughRewardState(int gate, int mission, int type) const {
    if (!isMissionExist(gate, mission, type)) return SWORDTYPE_UNKNOW;
    if (!isThroughMission(gate, mission, type) || getMissionEvalueation(gate, mission, type) < kGradePassed)
        return SWORDTYPE_UNOPEN;
    return earnedState(getBigGateInfo(gate)->rewardFlag, throughBit(mission, type));
}

bool MissionManager::isThroughRewardStateReceived(int gate, int mission, int type) const {
    return getThroughRewardState(gate, mission, type) == SWORDTYPE_HASRECEIVED;
}

bool MissionManager::isThroughRewardCanReceived(int gate, int mission, int type) const {
    return getThroughRewardState(gate, mission, type) == SWORDTYPE_UNRECEIVE;
}

void MissionManager::setThroughRewardReceivedFlag(int gate, int mission, int type) {
    if (!isThroughMission(gate, mission, type)) return;
    markTaken(getBigGateInfo(gate)->rewardFlag, throughBit(mission, type));
}

std::vector<STRMISSIONBASIC> MissionManager::throughRewardsIn(SWORDTYPE state) const {
    std::vector<STRMISSIONBASIC> rewards;
    auto collect = [&](int gate, int type, int count) {
        for (int mission = 1; mission <= count; ++mission)
            if (getThroughRewardState(gate, mission, type) == state) rewards.emplace_back(gate, mission, type);
    };
    for (GATETYPE type : {GATE_TYPE_COMMON, GATE_TYPE_FAERIE}) {
        if (type == GATE_TYPE_FAERIE && !isFaerieGateOpen()) break;
        for (int gate : gateIds(*this, type)) {
            collect(gate, MAIN_MISSION_TYPE, getMainMissionNum(gate));
            collect(gate, BRANCH_MISSION_TYPE, getBranchMissionNum(gate));
        }
    }
    return rewards;
}

std::vector<STRMISSIONBASIC> MissionManager::getAllUnReceivedThroughReward() const {
    return firstFew(throughRewardsIn(SWORDTYPE_UNRECEIVE), throughRewardsIn(SWORDTYPE_UNOPEN));
}

int MissionManager::getUnReceivedThrouchRewardNum() const {
    return static_cast<int>(throughRewardsIn(SWORDTYPE_UNRECEIVE).size());
}
