#pragma once

// The commands of the arena, its skill cards and the rankings.
namespace cmd {

constexpr int kEnterArena = 1060;
constexpr int kFindOpponents = 1061;
constexpr int kDuel = 1062;
constexpr int kGetArenaSubject = 1063;
constexpr int kSkillAdded = 1050;
constexpr int kEquipSkills = 1051;
constexpr int kLevelUpSkill = 1052;
constexpr int kUpgradeSkill = 1053;
constexpr int kGetRank = 1021;
constexpr int kGetRanking = 1100;

}  // namespace cmd
