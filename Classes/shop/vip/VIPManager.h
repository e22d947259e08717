#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/player/Privileges.h"
#include "Classes/core/util/Numbers.h"

class Array;
class VIPLayer;

enum VIP_GIFT_STATE {
    VIP_GIFT_STATE_UNARCHIEVE = 1,  // the level isn't reached
    VIP_GIFT_STATE_ARCHIEVED = 2,   // can be claimed
    VIP_GIFT_STATE_GOT = 3,
    VIP_GIFT_STATE_UNKNOW = -1,  // no such level, or it has no gifts
};

enum VIPLAYER_TYPE : int { VIPLAYER_NONE = 0, VIPLAYER_MAIN = 1, VIPLAYER_DETAIL = 2 };

// A limited action, and what one further use of it costs and gives.
struct _strVIPCommonDate : Object {
    int type = 0;        // VIP_RESTRICTION_TYPE
    int commondate = 0;  // common data: how many were bought
    int costtype = 0;
    int cost_pertime = 0;
    int reward_pertime = 0;
};

// How many further uses a level allows.
struct _strRestriction : Object {
    std::string describe() const;  // `des` with the limit in the place of each "%d"

    int resType = 0;
    int limit = 0;
    std::string des;
};

struct _strVIPReward : Object {
    static constexpr int kSuit = 6;

    int type = 0;
    std::string item;  // "id/count"; of suits, several such pairs in a row
};

struct _strVIP : Object {
    // For the scripts.
    Array* getRestrictionVec() const;
    Array* getRewaredVec() const;
    Array* getDailyGiftVec() const;

    int level = 0;
    int diamond = 0;  // bought in total, to reach it
    std::vector<Ref<_strRestriction>> restrictionVec;
    std::vector<Ref<_strVIPReward>> rewaredVec;  // claimed once
    std::vector<Ref<_strVIPReward>> dailyGiftVec;
};

// The player's VIP level, which follows from the diamonds bought so far, and all that depends on it. Levels come from
// "table/vipinfo.xml"; what was bought and claimed is common data. What the table lacks answers 0, null or nothing.
//
// Event "VIPVALUECHANGE_CALLBACK": the total has changed.
class VIPManager : public Object, public CSingleton<VIPManager> {
public:
    VIPManager() { readVIPXML(); }
    void readVIPXML();
    void resetVIPInfoMap();
    void getCommonDataFromServer() {}  // the server sends its counters unasked

    // ---- Diamonds and level
    void setTotalDiamond(int total);
    void addTotalDiamond(int delta) { setTotalDiamond(saturatedSum(totalDiamond, delta)); }
    int getTotalDiamond() const { return totalDiamond; }
    void setVIPLevel(int level);
    int getVIPLevel() const { return vipLevel; }
    int getVIPLevel(int total) const;  // reached with that many diamonds bought
    int getMaxVIPLevel() const;
    _strVIP* getVIPInfo(int level) const;

    int getNextVIPLevel() const;  // at the top, the current one
    int needDiamondToNextLevel() const;
    int currentLevelHave() const;               // bought since the current level began
    int getLevelTotalDiamond(int level) const;  // from this level to the next
    float getCurrentLevelPercent() const;

    // ---- Limits, by VIP_RESTRICTION_TYPE
    const _strVIPCommonDate* getVipCommonDate(int type) const;
    int getMaxBuyTimeByVIP(int level, int type) const;
    int getMaxBuyTime(int type) const { return getMaxBuyTimeByVIP(vipLevel, type); }
    int getUserTimeByType(int type) const;  // bought so far
    int getVIPNowInfoValueByVIPLevelAndType(int level, int type) const;
    int getVIPNowInfoValueByType(int type) const { return getVIPNowInfoValueByVIPLevelAndType(vipLevel, type); }
    int getRestrictionTimeByType(int, int) const { return 0; }
    int getVIPLevelForChallengeTen() const;  // from which a mission may be swept ten times at once
    bool judgetCanChangeTen() const { return vipLevel >= getVIPLevelForChallengeTen(); }
    Array* getVipPrivilege(int level) const;  // a String for each limit

    // ---- Gifts
    Array* getVipSuits(int level) const;  // Strings, see _strVIPReward::item
    void getVIPRewardByLevel(int level, std::vector<int>& ids, std::vector<int>& counts) const;  // all but suits
    void getVIPSuitRewardByLevel(int level, std::vector<int>& ids, std::vector<int>& counts) const;
    VIP_GIFT_STATE canGetRewardByLevel(int level) const;
    int getRewardByLevel(int level);  // 0 when the claim was sent, else the VIP_GIFT_STATE
    void getRewardCallBack();

    // ---- The view
    VIPLayer* getVIPLayer() const;
    VIPLayer* createVIPLayer(int page);  // the open one, else null: the scripts open it on that VIPLAYER_TYPE

private:
    int totalDiamond = 0;
    std::vector<Ref<_strVIP>> vipList;
    std::map<int, Ref<_strVIPCommonDate>> commonDateMap;
    int vipLevel = 0;
};
