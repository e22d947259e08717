#pragma once

// The commands of friends.
namespace cmd {

constexpr int kAskFriend = 1080;
constexpr int kFriendAsked = 1081;
constexpr int kAnswerFriend = 1082;
constexpr int kRecommendFriends = 1086;
constexpr int kManageFriends = 1089;
constexpr int kGetFriends = 1090;
constexpr int kGetStaminaTime = 1092;

}  // namespace cmd
