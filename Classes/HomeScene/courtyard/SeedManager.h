#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/Bag.h"

// A kind of seed.
struct strSeedDetailInfo {
    int ID = 0;
    std::string name;
    int flower_id = 0;  // an item
    int star = 0;
    int growth_time = 0;  // minutes
    bool isfree = false;
    int probability = 0;
    std::string cost, harvest_cost;  // "item/count/item/count"
    int gashapon = 0, extra_gashapon = 0, extra_min = 0, extra_max = 0;
    int default_num = 0, max_num = 0;  // flowers without a wish, and with all
    int free_key = 0, forver_key = 0;  // common data: the player's free and permanent seeds
    std::string seed_icon, dec;
};

struct strPotCost {
    int ID = 0;
    int level_limit = 0;
    std::string pot_cost;
};

// The limits, pots and seeds of "table/courtyard.xml". Ids that it lacks give null, "", 0 or an empty list.
class SeedManager : public CSingleton<SeedManager> {
public:
    SeedManager();

    int getMaxPotNum() const { return max_pot; }
    int getMaxWishTime() const { return wish_times; }
    int getLastWishTime() const;  // wishes left
    // Of harvests before the flower is ripe: how many are allowed, were made, are left.
    int getMaxHarvestTime() const { return harvest_limit; }
    int getCurrentHarvestTime() const;
    int getLastHarvestTime() const;

    std::vector<int> getSeedIdVec() const;  // ascending
    const strSeedDetailInfo* getSeedDetailInfo(int seed) const;
    bool isSeedExist(int seed) const { return getSeedDetailInfo(seed); }
    std::string getSeedName(int seed) const;
    std::string getSeedIcon(int seed) const;
    int getStar(int seed) const;
    int getGrowthTime(int seed) const;  // seconds
    int getSeedMaxWishNum(int seed) const;
    int getFreeNum(int seed) const;
    int getPermanentNum(int seed) const;
    int getTotalSeedNum(int seed) const;
    std::vector<strItem> getPlantCost(int seed) const;
    std::vector<strItem> getHarvestCost(int seed) const;
    const strPotCost* getPotCostInfo(int pot) const;

    // The scripts answer these.
    int getMaxHarvestNum(int seed) const;
    int getFlowerId(int seed) const;
    int getPotLevelLimit(int pot) const;
    std::vector<strItem> getPotCostVec(int pot) const;

    void getCommonDataFromServer();

    int free_seed = 0, wish_times = 0, default_pot = 0, max_pot = 0;
    std::string pot_cost;
    int harvest_limit = 0, wish_key = 0, harvest_key = 0;
    std::map<int, strSeedDetailInfo> seedDetailMap;
    std::map<int, strPotCost> potCostMap;
    std::vector<int> commonDataKeys;  // the counters that the scripts fetch
};
