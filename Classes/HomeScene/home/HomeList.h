#pragma once

#include <string>
#include <vector>

// A home that can be visited.
struct HomeListEntry {
    int userId = 0;
    int roomId = 0;
    int roomScale = 0;
    int hasPassword = 0;
    int popularity = 0;
    int visitors = 0;  // at this moment
    int userSex = 0;
    std::string userName;
    std::string roomName;
    std::vector<int> userClothes;
};

// Those that the player was told of last. Scripts know each field as a list of the player's: see HomeList_script.cpp.
std::vector<HomeListEntry>& homeList();
