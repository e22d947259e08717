#pragma once

// The commands of the town's characters.
namespace cmd {

constexpr int kGetNpcLove = 1035;
constexpr int kGiveToNpc = 1036;
constexpr int kInviteNpc = 1037;
constexpr int kExchangeWithNpc = 1113;

}  // namespace cmd
