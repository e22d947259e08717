#pragma once

#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"

// A figure in the scene being shown.
struct RoomUser {
    int userId = 0;
    int x = 0, y = 0;  // the tile
    std::string name = {};
    int vip = 0;
    int titleId = 0;
    Outfit clothes = {};
    int furnitureUid = 0;  // the piece that it uses, 0 none
    int seat = 0;          // the place at that piece, 0 none
};

// Everybody in the room, the town or the story scene being shown. Room scenes build their figures from it.
class RoomUsers {
public:
    std::vector<RoomUser> roomUsers;  // for the scripts sc_userList_userid_arr …, sc_userList_count
    std::vector<int> sc_npc_tasksID;  // whom each task of a story room is about

    void userListAdd(RoomUser user);  // or takes the place of the entry with the same id
    void userListDelete(int userId);
    void userListClean();
    RoomUser* findRoomUser(int userId);  // null when not there
};
