#pragma once

#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"

// What kind of place is shown, told by fittingRoomWorld.
enum WORLD_TYPE : int {
    WORLD_TYPE_MISSION = 1,
    WORLD_TYPE_ROOM = 2,
    WORLD_TYPE_NPC_ROOM = 3,
    WORLD_TYPE_PUBLIC = 4,
    WORLD_TYPE_TINGYUAN = 5,  // a courtyard
    WORLD_TYPE_AREAN = 7,
    WORLD_TYPE_OTHER = 101,
};

constexpr int kNoviceWorld = 99999;
constexpr int kArenaWorld = -99998;
constexpr int kCourtyardWorld = -99999;
constexpr int kNpcOwner = -1;      // sc_nowUserID in a preset room
constexpr int kCoupleRoom = 1000;  // sc_nowRoomID of a couple's home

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

// The place where the player is: which it is, whose, what stands there and who is there. It begins when the player
// arrives, with MyTools::arrive(), and ends as a whole when they arrive elsewhere. Asking for a visit changes nothing:
// the answer may be a refusal, or never come.
struct Surroundings {
    int fittingRoomWorld = 0;  // see getWorldType(); a positive one is a chapter
    int fittingRoomMission = 0;
    int fittingRoomType = 0;

    int sc_nowUserID = 0;  // the owner, kNpcOwner in a preset room
    int sc_nowUserSex = 0;
    std::string sc_nowUserName = {};
    std::string sc_nowRoomUserName = {};
    std::string sc_nowHousekeeperName = {};
    std::vector<int> sc_nowUserHouseKeeperClothesArr = {};
    int sc_nowUserUnlockedRoom = 0;

    int sc_nowRoomID = 0;  // kCoupleRoom in a couple's home
    std::string sc_nowRoomName = {};
    std::string sc_hutRoomName = {};               // of a preset room
    int sc_nowRoomScale = 0;                       // its size step
    int sc_nowRoomPopularity = 0;                  // on a map of the town, which copy it is
    std::vector<FurnitureCopy> nowFurniture = {};  // but for the player's own: sc_nowFurnitureID …

    // Everybody who is there. Room scenes build their figures from it.
    std::vector<RoomUser> roomUsers = {};  // for the scripts sc_userList_userid_arr …, sc_userList_count
    std::vector<int> sc_npc_tasksID = {};  // whom each task of a story room is about

    WORLD_TYPE getWorldType() const;
    bool isMissionWorld() const { return fittingRoomWorld > 0; }
    bool isNoviceWorld() const { return fittingRoomWorld == kNoviceWorld; }
    bool isRoomWorld() const { return fittingRoomWorld == 0 && sc_nowUserID != kNpcOwner; }
    bool isCPRoomWorld() const { return isRoomWorld() && sc_nowRoomID == kCoupleRoom; }
    bool isNPCRoomWorld() const { return fittingRoomWorld == 0 && sc_nowUserID == kNpcOwner; }
    bool isPublicWorld() const { return fittingRoomWorld <= -1 && fittingRoomWorld >= -99; }
    bool isTingYuanWorld() const { return fittingRoomWorld == kCourtyardWorld; }
    bool isAreanWorld() const { return fittingRoomWorld == kArenaWorld; }
    bool isInLuaWorld() const { return false; }  // scripts have none of their own
    int getTownMap() const { return isPublicWorld() ? -fittingRoomWorld : 0; }
    bool isHome(int ownerId, int room) const {
        return isRoomWorld() && sc_nowUserID == ownerId && sc_nowRoomID == room;
    }

    static constexpr int kLargestRoom = 128;  // tiles along a side: the size comes from outside, and each is a sprite
    int getRoomSize() const;                  // sc_nowRoomScale within its limits

    // Makes it a preset room of "table/hut.xml"; false when there is none such.
    bool furnish(int hutId);
    void addNowFurnitureLua(int uid, int itemId, int room, int x, int y, int ori);
    void cleanNowFurniture() { nowFurniture.clear(); }
    void cleanSCNowUserHouseKeeperClothesArr() { sc_nowUserHouseKeeperClothesArr.clear(); }

    void userListAdd(RoomUser user);  // or takes the place of the entry with the same id
    void userListDelete(int userId);
    void userListClean();
    RoomUser* findRoomUser(int userId);  // null when not there
};
