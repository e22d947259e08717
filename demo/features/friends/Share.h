#pragma once

#include <cstdint>
#include <map>
#include <set>

struct FriendShare {
    enum : uint32_t { kFriend = 1, kOnBlackList = 2 };
    struct Acquaintance {
        uint32_t relation = 0;
        uint32_t intimacy = 0;
        uint32_t staminaSent = 0;  // when
    };
    std::map<uint32_t, Acquaintance> acquaintances;  // by user id
    std::set<uint32_t> asking;                       // to become friends
    bool isTold = false;                             // who they are, since the login

    bool isFriend(uint32_t id) const { return acquaintances.contains(id) && acquaintances.at(id).relation == kFriend; }
};
