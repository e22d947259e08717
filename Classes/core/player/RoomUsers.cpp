#include "Classes/core/player/RoomUsers.h"

#include <algorithm>

void RoomUsers::userListAdd(RoomUser user) {
    if (auto* known = findRoomUser(user.userId))
        *known = std::move(user);
    else
        roomUsers.push_back(std::move(user));
}

void RoomUsers::userListDelete(int userId) {
    auto found = std::ranges::find(roomUsers, userId, &RoomUser::userId);
    if (found != roomUsers.end()) roomUsers.erase(found);
}

void RoomUsers::userListClean() {
    roomUsers.clear();
    sc_npc_tasksID.clear();
}

RoomUser* RoomUsers::findRoomUser(int userId) {
    auto found = std::ranges::find(roomUsers, userId, &RoomUser::userId);
    return found == roomUsers.end() ? nullptr : &*found;
}
