#pragma once

// The commands of shops, clothes and rewards.
namespace cmd {

constexpr int kAddItems = 1001;
constexpr int kBuyProduct = 1005;
constexpr int kDrawCapsule = 1006;
constexpr int kChangeClothes = 1009;
constexpr int kMakeCloth = 1018;
constexpr int kDecomposeClothes = 1019;
constexpr int kTakeReward = 1027;
constexpr int kBuyPrivilege = 1034;
constexpr int kTakeFreeItem = 1208;
constexpr int kStaminaAdded = 8000;
constexpr int kGoldAdded = 8001;
constexpr int kValueAdded = 8005;

}  // namespace cmd
