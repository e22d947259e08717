#pragma once

// The commands of what the server keeps of each player: common data, profile, daily gifts.
namespace cmd {

constexpr int kGetCommonData = 1007;
constexpr int kSetCommonData = 1008;
constexpr int kGetCommonDataOf = 1098;
constexpr int kCommonDataOfPartner = 8006;
constexpr int kGetProfiles = 1024;
constexpr int kFindByNick = 1212;
constexpr int kSetGreeting = 1130;
constexpr int kSetBirthday = 1131;
constexpr int kSetNick = 1133;
constexpr int kSetHousekeeperNick = 1134;
constexpr int kGetTitles = 1046;
constexpr int kWearTitle = 1132;
constexpr int kTitleChangedAtHome = 10025;
constexpr int kTitleChangedInTown = 12012;
constexpr int kSignIn = 1142;
constexpr int kTakeDailyStamina = 1209;
constexpr int kTakePaymentReward = 1210;

}  // namespace cmd
