#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/player/Bag.h"
#include "Classes/core/player/FriendLists.h"
#include "Classes/core/player/RoomUsers.h"
#include "Classes/core/player/StoredSettings.h"
#include "engine/base/Geometry.h"
#include "engine/base/Method.h"

class Array;
class Node;
class SkeletonAnimation;
class SkeletonData;

// Where the player is, told by fittingRoomWorld.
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

struct OwnedSkill {
    int id = 0;
    int quality = 0;
    int level = 0;
    int slot = 0;
};

// The player who is logged in and the session: who, where, what they own, and what one screen leaves for the next. The
// scripts see it under the same names; lists of records are there one list a field, named beside the record's list
// here.
//
// Settings, friends and the people of the scene are records of their own (see the base classes), and so is the bag.
class MyTools : public Object, public StoredSettings, public FriendLists, public RoomUsers {
public:
    static MyTools* GetInstance();
    static void destoryInstance();
    ~MyTools() override;

    // ---- Who
    static int getSelfUserId() { return getIntegerForKey("account"); }
    static bool isSelfUserId(int userId) { return userId == getSelfUserId(); }
    static int getSelfSex() { return getIntegerForKey("userSex"); }  // 0 boy, 1 girl
    static void setPlayerNick(const std::string& nick);
    void userTitleChanged(int userId, int titleId);  // somebody's title; the room's figures hear of it
    int titleId = 0;                                 // the player's own
    int userPopularity = 0;                          // to feed flowers with

    // ---- Money, experience, stamina. Only the setters tell the top bar and the scripts.
    int money = 0;  // gold
    int diamond = 0;
    int exp = 0;  // in total; the level follows from it
    int powerValue = 0;

    void setMoney(int amount);
    void setDiamond(int amount);
    void setExp(int total);
    void setExp(int total, int gained);  // shows a new level
    void setPowerNum(int power);
    void addMoney(int amount, bool showReward);  // negative: spends
    void addDiamond(int amount, bool showReward);
    void addPowerNum(int amount, bool showReward);
    bool isPowerEnough(int power) const { return powerValue >= power; }

    int getSelfLevel() const { return getUserLevel(exp); }
    int getSelfMaxPower() const;
    static int getUserLevel(int totalExp);
    static int getUserLastExp(int totalExp);  // gained since that level began
    static int getNowLevelExp(int level);     // needed to pass a level; beyond the table, its last row
    static int getNeedExpbyLevel(int level);  // the same; beyond the table 0

    // Below 30 points stamina grows by one every 300 seconds of server time.
    void update(float seconds) override;
    bool hasschedule = false;
    // The server's time, from which on points grow; none do before it is known.
    void setPowerClock(long serverTime);
    void forgetPowerClock() { powerClockKnown_ = false; }

    // ---- What the player owns
    Bag bag;
    // Of the room being shown, when it isn't the player's: sc_nowFurnitureID …
    std::vector<FurnitureCopy> nowFurniture;

    // Changes with all that hangs on them: index, marks, player values and, when asked for, the event "ITEM_CHANGED"
    // and the popup that shows rewards. A cloth or a piece of furniture is one copy, whatever the count.
    void addItem(const strMyToolItem& change, bool fireEvent, bool showReward);
    void addItems(const std::vector<strMyToolItem>& changes, bool fireEvent, bool showReward);
    void addItemsWithArray(const Array* changes, bool fireEvent, bool showReward);
    void addItemForLua(int itemId, int count) { luaItems_[itemId] = count; }
    void popItemForLua();                 // grants what addItemForLua() collected
    void delItem(int itemId, int count);  // as the server orders

    int getItemNum(int itemId) const;
    bool haveItem(int itemId) const { return getItemNum(itemId) > 0; }
    int getAttributeItemNum(int itemId) const;  // the player's values as items
    static bool isCommon_data(unsigned id) { return id > 10'000'000; }

    // The steps of addItem(), for the scripts.
    void addCloth(int ignored, int itemId, int state, int getTime, bool isNew);
    void rediusCloth(int itemId);
    void fixClothState(int itemId, int uid, int state) { bag.setClothState(itemId, uid, state); }
    void addFurniture(int uid, int itemId, int room, int x, int y, int z, int ori, bool isNew);
    void rediusFurniture(int itemId);
    void changeFurnitureUid(int oldUid, int newUid);
    void addcommonItemWithNum(int itemId, int count, bool isNew);
    void rediusCommonItemWithNum(int itemId, int count);
    void addVirtualItemWithNum(int itemId, int count);
    void addNowFurnitureLua(int uid, int itemId, int room, int x, int y, int ori);

    bool isClothExist(int itemId) const;
    bool isFurnitureExist(int uid) const { return bag.findFurniture(uid); }
    int getClothUnUsedNum(int itemId) const { return bag.count(itemId, kClothFree); }
    std::vector<int> getSelfInUsedCloth(bool self) const;  // worn by the player, or by the housekeeper
    int getItemGetTime(int clothUid) const;
    int getItemGetTimeByItemId(int itemId) const;
    void printAllFurniture() const;

    void setItemNewFlag(int itemId, bool isNew, bool force) { bag.setNew(itemId, isNew, force); }
    bool getItemNewFlag(int itemId) const { return bag.isNew(itemId); }
    bool isItemNewFlagExist(int itemId) const { return bag.hasNewMark(itemId); }

    // Ids for copies that the server hasn't numbered count down from a start.
    void setClothesUniqueIDStartNumber(unsigned number) { bag.clothIds.restart(static_cast<int>(number)); }
    int getClothesUniqueID() { return bag.clothIds.next(); }
    int getClothesUniqueRecord() const { return bag.clothIds.start; }
    void setFurnitureUniqueIDStartNumber(unsigned number) { bag.furnitureIds.restart(static_cast<int>(number)); }
    int getFurnitureUniqueID() { return bag.furnitureIds.next(); }
    int getFurnitureUniqueIDRecord() const { return bag.furnitureIds.start; }

    void cleanAllClothes();
    void cleanAllCommonItems();
    void cleanAllFurniture();
    void cleanNowFurniture() { nowFurniture.clear(); }

    std::vector<OwnedSkill> skills;  // sc_skillID_Vec, sc_skillNowQuality_Vec, …Level…, …Slot…
    void cleanSkills() { skills.clear(); }
    std::map<int, int> commentData_Map;

    // ---- Where the player is
    int fittingRoomWorld = 0;  // see getWorldType(); a positive one is a chapter
    int fittingRoomMission = 0;
    int fittingRoomSex = 0;
    int fittingRoomType = 0;
    // Before a change of scene that is no mission: whose place it leads to, and who is dressed there.
    void setOutFor(int world, int ownerId = getSelfUserId(), int sex = getSelfSex());

    WORLD_TYPE getWorldType() const;
    bool isMissionWorld() const { return fittingRoomWorld > 0; }
    bool isNoviceWorld() const { return fittingRoomWorld == kNoviceWorld; }
    bool isRoomWorld() const { return fittingRoomWorld == 0 && sc_nowUserID != kNpcOwner; }
    bool isCPRoomWorld() const { return isRoomWorld() && sc_nowRoomID == kCoupleRoom; }
    bool isNPCRoomWorld() const { return fittingRoomWorld == 0 && sc_nowUserID == kNpcOwner; }
    bool isPublicWorld() const { return fittingRoomWorld <= -1 && fittingRoomWorld >= -99; }
    bool isTingYuanWorld() const { return fittingRoomWorld == kCourtyardWorld; }
    bool isAreanWorld() const { return fittingRoomWorld == kArenaWorld; }
    bool isOwnRoom() const { return isSelfUserId(sc_nowUserID); }
    bool isInLuaWorld() const { return false; }

    // The room being shown.
    static constexpr int kLargestRoom = 128;  // tiles along a side: the size comes from outside, and each is a sprite
    int getRoomSize() const;                  // sc_nowRoomScale within its limits
    int sc_nowUserID = 0;                     // its owner, kNpcOwner in a preset room
    int sc_nowUserSex = 0;
    std::string sc_nowUserName;
    std::string sc_nowRoomUserName;
    std::string sc_nowHousekeeperName;
    std::vector<int> sc_nowUserHouseKeeperClothesArr;
    int sc_nowRoomID = 0;  // kCoupleRoom in a couple's home
    std::string sc_nowRoomName;
    std::string sc_hutRoomName;  // of a preset room
    int sc_nowRoomScale = 0;     // its size step
    int sc_nowRoomPopularity = 0;
    int sc_nowUserUnlockedRoom = 0;
    int sc_defaultRoomID = 0;
    bool popularityFlag = false;  // the player's home gained popularity while no home was shown
    void cleanSCNowUserHouseKeeperClothesArr() { sc_nowUserHouseKeeperClothesArr.clear(); }

    // The last request to enter a home, kept so that a password can be added to it.
    int sc_enterHomeUserID = 0;
    int sc_enterHomeRoomID = 0;
    int sc_enterHomeExtra = 0;

    // The area that a room scrolls over: by the room's size step, unless it was set.
    void setExTestZoomSizeByRoomSize(int scale);
    void setExtestZoomSize(Size size);
    int getROOMRECTWIDTH();
    int getROOMRECTHEIGHT();
    int room_rect_width = 0, room_rect_height = 0;
    bool USE_SELF_SIZE = false;

    std::vector<HomeListEntry> homeList;  // sc_homeList_userid_arr …
    void cleanHomeList() { homeList.clear(); }

    // ---- Connection
    // What the network has reached: 0 nothing, 1 the login server, 2 the online server is known, 3 the player is in.
    int sc_nowServer = 0;
    int sc_nowServerIndex = 0;  // what was chosen from the server list
    std::string sc_nowServerIP;
    int sc_nowServerPort = 0;
    std::string sc_loginServerIP;
    int sc_loginServerPort = 0;
    int sc_nowServerID = 0;
    std::string sc_session;  // a secret: never log it
    bool sc_firstLogin = true;
    bool useEncryption = false;
    void setUSEENCRYPTION(bool use) { useEncryption = use; }
    bool getUSEENCRYPTION() const { return useEncryption; }

    void getCommonServerInfo();  // after a login: asks for all that the features need
    void delSingles();           // at logout and before a restart: frees all that belongs to one login
    bool hotUpdateNeedClearSingle = false;
    void replaceSceneCallback();

    // ---- Story
    int newRoomWorld = 1, newRoomMission = 1;      // being entered
    int newRecordWorld = 1, newRecordMission = 1;  // reached so far
    bool storyStepToScript = false;                // bStoryFromScript: the scripts get each step as "StoryNextStep"
    int newSikpID = 0;                             // up to where the story may be skipped
    int npcid = 0;
    Point mianPos{5, 5};
    Point movePos{-1, 0};
    std::vector<int> visFurnitureList;
    std::vector<int> xx_myHouseKeeperClothes;  // the housekeeper's usual clothes
    Outfit storyClothes;                       // what a step prescribes: story_myClothesID …
    Outfit storyHouseClothes;                  // the same for the housekeeper: story_houseClothesID …

    // Three arrays of clothesItemDetail: everything, the player's, the housekeeper's.
    Array* getStoryClothArray();
    void setNewStoryNpcBy(Node* figure, const Array* clothIds);
    // What such a figure wears; without a list, all that the player owns.
    Outfit getStoryFigureClothes(bool isHousekeeper, const std::vector<int>& clothIds) const;

    // What was moved and collected in the story's rooms, kept on the device for each account.
    void setNewNpcXml();
    void delChildrenFromNpcXml();
    void saveNewNpcXml(int id, int x, int y, bool exists, int furnitureUid);

    // Loads skeletons and pictures behind a loading screen.
    void addSourceLoadingLayer(const Method<>& finished, std::vector<std::string> atlases,
                               std::vector<std::string> pictures, float percent, const std::string& tip);
    void addSourceLoadingLayerAfterPercent(float percent, const std::string& tip);

    // Shared data of the large figures; null: each reads its own.
    static Ref<SkeletonData> femaleSkeletonData, maleSkeletonData;
    void saveSpineDataInMemory();  // drops them
    void clearSpineSlot(SkeletonAnimation* figure);
    void spineJsonMod(const std::string& file);  // takes the "path" entries out of a skeleton's file
    void spineJsonMod2(const std::string& json, const std::string& file);

    // ---- Couples: labels that the player wears, and looks for
    int hopeSetCd = 0;
    std::string hopeDec;
    std::vector<int> hopeidList, hopeidSearchList;
    int cpSearchTag = 1;
    void cleanHopeidList() { hopeidList.clear(); }
    void addHopeidList(int label) { hopeidList.push_back(label); }
    void cleanHopeidSearchList() { hopeidSearchList.clear(); }
    void addHopeidSearchList(int label) { hopeidSearchList.push_back(label); }

    // ---- Another player's profile
    int sc_playerInfo_account = 0;
    int sc_playerInfo_sex = 0;
    int sc_playerInfo_Exp = 0;
    std::string sc_playerInfo_Name;
    std::string sc_playerInfo_Descirbe;
    Outfit playerInfoClothes;  // sc_playerInfo_uid_arr, …_id_arr, …_state_arr
    int publicPlayerId = 0;    // who was touched last in the town

    // ---- Daily things, as the server counts them
    int sign_count = 0;
    int sign_accumulate_cnt = 0;
    int daily_sign_up = -1;  // −1: not told yet
    int powerSign1 = 0, powerSign2 = 0, powerSign3 = 0;

    // ---- Left by one screen for the next
    bool bNeedOpen_FriendsLayer = false;  // opens the friends when their list arrives
    bool isChangeBack = false;            // back to the choice of missions
    int paizhaoIndex = 0;                 // the last photo taken
    std::string flowerRoomName;
    bool savingGuide = false;  // a forced guide is shown, or the server has yet to store that it is done
    void setGuideState(bool running) { guideState_ = running; }
    bool getGuideState() const { return guideState_; }

    // ---- The device
    static std::string getDeviceID() { return ""; }
    static void playVideo(const std::string& path);
    static void stopVideo();
    static std::string getRandomName();

private:
    MyTools();

    bool powerClockKnown_ = false;
    long lastPowerTime_ = 0;    // when the last point came, in server time
    long serverTimeAhead_ = 0;  // of the device's
    std::map<int, int> luaItems_;
    int newMarksOf_ = 0;  // user id
    std::vector<std::string> spineMainSlots_;
    bool guideState_ = false;
};
