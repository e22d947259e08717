#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

// The flower house: one flower of "table/flower_house.xml" for each room of the home. It grows by itself, faster when
// it is fed, and in bloom bears three balls to take.
class CFlowerHouseProxy : public CProxyBase, public CSingleton<CFlowerHouseProxy> {
public:
    static constexpr int kBalls = 3;
    enum BallState { kUnripe, kTaken, kClaimable };

    struct Reward {
        int ID = 0;
        BallState state = kUnripe;
        std::string Effect;  // an armature
    };
    struct FlowerInfo {
        int ID = 0;  // of its room
        bool isUnlocked = false;
        int foodLeft = 0;
        int PopularityCostPerTime = 0;  // food for one raise…
        int GrowthPerTime = 0;          // … and the percent of its growth that this brings
        int GrowthTotalTime = 0;        // minutes
        int growthTime = 0;             // seconds
        int upp = 0;                    // food that it has had
        std::string Name, Effect;
        std::array<Reward, kBalls> rewards;
        long grownAt = 0;  // the server's time up to which growthTime counts

        int totalSeconds() const { return GrowthTotalTime * 60; }
    };
    // What the server says of a flower.
    struct HomeFlower {
        int roomid = 0, popularity = 0;
        int usedFood = 0;  // by the raise just made
        int upp = 0, flowerstart = 0;
        int rewardflag = 0;  // a bit for each ball that is taken
    };

    CFlowerHouseProxy();

    void openPanel(Node* parent, int flowerId);  // nothing for an unknown flower
    void setGrowthInfo(const HomeFlower& record);
    void updateTime(float seconds);
    int stepIdx(int delta);  // to another flower, round and round
    void setGrowthTime(int index, int seconds);
    bool reflashRewardData();  // of the current flower; true when a ball has become claimable
    void reflashRewardItems(int index);

    bool canClaim(int ball) const;  // of the current flower
    void claim(int ball);
    void setTaken(int flowerId, int ball);
    bool hasRewadItem() const;  // any ball of any flower

    FlowerInfo* getInfo(int index);  // null outside the list
    FlowerInfo* getInfoById(int id) { return getInfo(getIdxById(id)); }
    int getIdxById(int id) const;  // −1 when there is none
    int getCurFlowerIdx() const { return curFlowerIdx; }

    bool isPopularityEnough() const;  // the player has the food for a raise of the current flower
    int getPopularityPoint() const { return popularityPoint; }  // the food that the panel shows
    void setPopularityPoint(int point);

private:
    void grow();

    std::vector<FlowerInfo> flowers;
    int curFlowerIdx = 0;
    int popularityPoint = 0;
};
