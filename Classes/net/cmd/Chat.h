#pragma once

// The commands of chat.
namespace cmd {

constexpr int kChat = 1014;
constexpr int kChatWithFriend = 1084;
constexpr int kFriendChatted = 1085;
constexpr int kChatAtHome = 10015;
constexpr int kUserChattedAtHome = 10020;
constexpr int kChatInTown = 12007;
constexpr int kUserChattedInTown = 12008;

}  // namespace cmd

// What a line of kChat is, and how any line was made.
namespace chat {

constexpr int kHorn = 1, kPrivate = 2, kWorld = 3;
constexpr int kTyped = 0, kSpoken = 1;

}  // namespace chat
