#pragma once

// The commands of the town.
namespace cmd {

constexpr int kEnterTown = 1150;
constexpr int kLeaveTown = 12000;
constexpr int kGetMapCopies = 12009;
constexpr int kChangeMapCopy = 12010;
constexpr int kCountMapUsers = 12011;
constexpr int kWalkInTown = 12002;
constexpr int kInteractInTown = 1151;
constexpr int kUserEnteredTown = 12001;
constexpr int kUserLeftTown = 12004;
constexpr int kUserWalkedInTown = 12005;
constexpr int kUserInteractedInTown = 12006;
constexpr int kGetDigPoints = 12013;
constexpr int kDig = 1157;
constexpr int kUserDug = 12014;

}  // namespace cmd
