#include "Classes/core/player/FriendLists.h"

#include <algorithm>

#include "Classes/core/player/Changes.h"
#include "engine/base/Format.h"

template <class Entries>
static auto findUser(Entries& entries, int userId) {
    return std::ranges::find_if(entries, [&](const auto& entry) { return entry.userId == userId; });
}

template <class Entries>
static bool removeUser(Entries& entries, int userId) {
    auto found = findUser(entries, userId);
    if (found == entries.end()) return false;
    entries.erase(found);
    playerChanged();
    return true;
}

void FriendLists::addFriendsData(int userId, int intimacy, int onlineState) {
    if (auto known = findUser(friends, userId); known != friends.end()) {
        *known = {userId, intimacy, onlineState};
    } else {
        friends.push_back({userId, intimacy, onlineState});
        if (removeUser(blackList, userId)) logLine("delete blackList(uid=%d)", userId);
    }
    std::ranges::stable_sort(friends, std::greater(), &Friend::intimacy);
    playerChanged();
}

void FriendLists::clearFriendList() {
    friends.clear();
    playerChanged();
}

void FriendLists::removeFriendsData(int userId) {
    if (removeUser(friends, userId)) logLine("delete friend(uid=%d)", userId);
}

bool FriendLists::isMyFriend(int userId) const { return findUser(friends, userId) != friends.end(); }

void FriendLists::addBlackListData(int userId, int intimacy, int onlineState) {
    playerChanged();
    if (auto known = findUser(blackList, userId); known != blackList.end()) {
        *known = {userId, intimacy, onlineState};
        return;
    }
    blackList.push_back({userId, intimacy, onlineState});
    removeFriendsData(userId);
}

void FriendLists::removeBlackListData(int userId) {
    if (removeUser(blackList, userId)) logLine("remove user(uid=%d) from black", userId);
}

bool FriendLists::isInblackList(int userId) const { return findUser(blackList, userId) != blackList.end(); }

void FriendLists::removeAddFriendListData(int userId) { removeUser(friendRequests, userId); }

void FriendLists::setFriendsListNeedDeleteDataWithIndex(int index, int value) {
    if (index >= 0 && index < std::ssize(friends)) friends[index].needDelete = value;
}

int FriendLists::getFriendsListNeedDeleteDataWithIndex(int index) const {
    return index >= 0 && index < std::ssize(friends) ? friends[index].needDelete : 0;
}

int FriendLists::getFriendsListNeedDeleteDataNumber() const {
    return static_cast<int>(std::ranges::count(friends, 1, &Friend::needDelete));
}

void FriendLists::setAllFriendsListNeedDeleteDataTo0() {
    for (auto& one : friends)
        if (one.needDelete == 1) one.needDelete = 0;
}
