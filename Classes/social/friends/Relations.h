#pragma once

struct Friend;

// The server's numbers.
namespace relation {
enum Kind : int { kStranger = 0, kFriend = 1, kBlocked = 2 };
enum Change : int { kBlock = 0, kUnblock = 1, kUnfriend = 2 };
enum Answer : int { kAccept = 0, kRefuse = 1 };
}  // namespace relation

Friend* findFriend(int userId);  // null: no friend
void visitHomeOf(int userId);    // only of somebody whose profile is known
void reportFriendship(int button);
