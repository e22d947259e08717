#pragma once

// The commands of homes and their furniture.
namespace cmd {

constexpr int kEnterHome = 1002;
constexpr int kEnterCoupleHome = 1156;
constexpr int kGetRoomUsers = 10001;
constexpr int kLeaveHome = 10008;
constexpr int kWalkAtHome = 10007;
constexpr int kUseFurniture = 1033;
constexpr int kUserEnteredHome = 10009;
constexpr int kUserWalkedAtHome = 10017;
constexpr int kUserLeftHome = 10018;
constexpr int kUserUsedFurniture = 10019;
constexpr int kLikeHome = 1004;
constexpr int kHomeLiked = 10010;
constexpr int kGetHomes = 1045;
constexpr int kGetHomeInfo = 10011;
constexpr int kCountHomeUsers = 10012;
constexpr int kSetHomeInfo = 1049;
constexpr int kHomeLocked = 10024;
constexpr int kSaveFurniture = 10005;
constexpr int kFurnitureSaved = 10016;
constexpr int kDecorateCoupleHome = 10021;
constexpr int kSaveCoupleFurniture = 10022;
constexpr int kCoupleFurnitureSaved = 10023;
constexpr int kCoupleFurnitureTakenOut = 11019;
constexpr int kExpandHome = 1015;
constexpr int kHomeExpanded = 10013;
constexpr int kBuyRoom = 1016;
constexpr int kSetDefaultRoom = 1017;
constexpr int kChooseFirstRoom = 1047;

}  // namespace cmd
