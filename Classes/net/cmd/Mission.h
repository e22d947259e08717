#pragma once

// The commands of story missions.
namespace cmd {

constexpr int kBeginMission = 1011;
constexpr int kGradeMission = 1010;
constexpr int kSweepMission = 1013;
constexpr int kBuyMissionTries = 1044;
constexpr int kTakeStarReward = 1012;
constexpr int kTakePassingReward = 1040;
constexpr int kUnlockRecommended = 1170;

}  // namespace cmd
