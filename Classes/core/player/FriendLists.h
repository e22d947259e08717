#pragma once

#include <string>
#include <vector>

struct Friend {
    int userId = 0;
    int intimacy = 0;
    int onlineState = 0;
    int needDelete = 0;  // 1: marked to be removed
};

struct FriendRequest {
    int userId = 0;
    std::string messageId;
};

// The player's friends, sorted by intimacy, highest first; the black list; and who asks to become a friend. Nobody is a
// friend and on the black list.
class FriendLists {
public:
    // In the scripts every field of these lists is a list of its own.
    std::vector<Friend> friends;                // sc_friendsList_userid_arr …
    std::vector<Friend> blackList;              // sc_blackList_userid_arr …
    std::vector<FriendRequest> friendRequests;  // sc_addFriendList_userid_arr …

    void addFriendsData(int userId, int intimacy, int onlineState);  // or changes
    void removeFriendsData(int userId);
    bool isMyFriend(int userId) const;
    void clearFriendList();

    void addBlackListData(int userId, int intimacy, int onlineState);  // or changes
    void removeBlackListData(int userId);
    bool isInblackList(int userId) const;

    void removeAddFriendListData(int userId);

    // Marks of friends to be removed. An index outside the list changes nothing and reads as 0.
    void setFriendsListNeedDeleteDataWithIndex(int index, int value);
    int getFriendsListNeedDeleteDataWithIndex(int index) const;
    int getFriendsListNeedDeleteDataNumber() const;
    void setAllFriendsListNeedDeleteDataTo0();
};
