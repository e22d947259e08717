#pragma once

#include <string>
#include <vector>

// One pot of a courtyard.
struct StrSeedInfo {
    int pot = 0;
    int seedId = 0;
    int rewardCount = 0;
    int state = 0;
    int plantTime = 0;
    bool filled = false;
};

// Somebody's courtyard.
struct StrTingYuanInfo {
    int ownerId = 0;
    std::vector<StrSeedInfo> seeds;

    void addSeedInfo(const StrSeedInfo& seed);  // takes the place of the pot's earlier one
};

class TingYuanManager {
public:
    static TingYuanManager* getInstance();
    static void destoryInstance();

    void initTingYuanRoomData();
    int getTingYuanOwnerUserId() const;
    void addFriendsSeedsInfo(const StrTingYuanInfo& courtyard);
    void removeFriendsSeedsInfo(int ownerId);
    void setSeedInfo(const StrSeedInfo& seed, bool flag);
    void resetSeedPlantTime(int pot);
    void setPlantPotNum(int count);
    int getMatureSeedNum() const;  // ripe plants in the player's courtyard
    void setTingYuanInfo(int ownerId, const std::vector<StrSeedInfo>& seeds, bool enter);
    bool getENTER_TINGYUAN() const;  // a courtyard is being entered
    void addWishMessage(int userId, const std::string& text, int time, bool sort);
    void addWishMessageWithList(const std::vector<int>& userIds, const std::vector<std::string>& texts,
                                const std::vector<int>& times, bool replace);
};
