#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"
#include "Classes/mission/MissionTable.h"

class clothesItemDetail;

enum GATE_UNLOCK_CONDITION {
    GATE_UNLOCK_CONDITION_NONE = 0,
    GATE_UNLOCK_CONDITION_UNEXIST = 1,
    GATE_UNLOCK_CONDITION_UNLOCK = 2,       // locked
    GATE_UNLOCK_CONDITION_UNFINISH = 3,     // being played
    GATE_UNLOCK_CONDITION_UNCONDITION = 4,  // its missions are passed; stars or the suit are missing
    GATE_UNLOCK_CONDITION_THROUGH = 5,
};

enum MISSION_STATE {
    MISSION_STATE_UNEXIST = -1,
    MISSION_STATE_UNLOCK = 0,     // locked
    MISSION_STATE_UNCHANGE = 1,   // open
    MISSION_STATE_UNTHROUGH = 2,  // tried and failed
    MISSION_STATE_THROUGH = 3,
};

// The state of a star reward or a through reward.
enum SWORDTYPE {
    SWORDTYPE_UNKNOW = -1,
    SWORDTYPE_UNOPEN = 0,     // not earned yet
    SWORDTYPE_UNRECEIVE = 1,  // may be claimed
    SWORDTYPE_HASRECEIVED = 2,
    SWORDTYPE_MAX = 3,
};

// A grade ("evaluation") is 0 before the first play; each step above kGradeFailed is a star.
constexpr int kGradeFailed = 1, kGradePassed = 2, kGradeSweepable = 3;

// What one round of a sweep brought.
struct _strCleanOut {
    std::vector<int> itemIds;
    int exp = 0;
    int gold = 0;
};

// All missions and how far the player has come. A mission is named by its gate (chapter), its number and its type;
// for one that doesn't exist every question is answered with null, 0, empty or false. Where a gate may be left out, 0
// is the one being played. Only the server moves the progress.
class MissionManager : public Object, public CSingleton<MissionManager> {
public:
    MissionManager();
    ~MissionManager() override;

    // ---- The table
    void readXML();  // unless it has been read
    void readCheckPointXML(int) { readXML(); }
    void resetAllMissionValue();

    const std::map<int, Ref<BigGateMission>>& getAllBigGates() const { return gates_; }
    BigGateMission* getBigGateInfo(int gate) const;
    bool isBigGateExist(int gate) const { return getBigGateInfo(gate); }
    int getMaxWorldNum(int gateType) const;  // how many gates there are
    std::string getworldName(int gate = 0) const;
    int getGateNeedSCount(int gate) const;
    int getTaoZhuangIdByGateId(int gate) const;                                    // the suit that it asks for
    std::string getTaoZhuangByGateId(int gate, std::vector<int>& clothIds) const;  // answers the suit's name
    int getMainMissionNum(int gate = 0) const;
    int getBranchMissionNum(int gate = 0) const;
    int getTotalMissionNum(int gate = 0) const { return getMainMissionNum(gate) + getBranchMissionNum(gate); }

    MissionTotalInfo* getMainMissionInfoByID(int mission, int gate = 0) const;
    MissionTotalInfo* getBranchMissionInfoByID(int mission, int gate = 0) const;
    MissionTotalInfo* getMissionInfoByID(int gate, int mission, int type) const;
    bool isMissionExist(int gate, int mission, int type) const;
    std::string getMissionName(int gate, int mission, int type) const { return info(gate, mission, type).Name; }
    std::vector<int> getMissionLabels(int gate, int mission, int type) const;
    int getTargetScore(int gate, int mission, int type) const { return info(gate, mission, type).TargetScore; }
    int getMissionSource(int gate, int mission, int type) const { return info(gate, mission, type).source; }
    int getMissionPowerNeed(int gate, int mission, int type) const { return info(gate, mission, type).NeedPower; }
    std::string getGateIcon(int gate, int mission, int type) const { return info(gate, mission, type).gateIcon; }
    std::string getNPCClothes(int gate, int mission, int type) const { return info(gate, mission, type).IgnoreClothes; }
    int getBossId(int gate, int mission, int type) const { return info(gate, mission, type).boss; }
    bool isBossGate(int gate, int mission, int type) const { return getBossId(gate, mission, type) != 0; }
    bool isCurrentMissionIsBoss() const;
    std::vector<int> getRecommoendClothVec(int gate, int mission, int type) const;
    bool isMissionHaveRecommendCloth(int gate, int mission, int type) const;

    static bool isCommonGate(int gate) { return gate >= 1 && gate < kHardGateOffset; }
    static bool isFaerieGate(int gate) { return gate > kHardGateOffset; }
    static int getGateTypeWithInt(int gate) { return gate < kHardGateOffset ? GATE_TYPE_COMMON : GATE_TYPE_FAERIE; }
    static int getHardWorldIdByCommonWorldId(int gate) { return isFaerieGate(gate) ? gate : gate + kHardGateOffset; }
    static int getCommonWorldIdByHardWorldId(int gate) {
        return gate < kHardGateOffset ? gate : gate - kHardGateOffset;
    }
    // A story room is numbered gate × 10000 + mission × 100 + part. Without an id: the one being entered.
    static int getWorldIdByStoryId(int storyId) { return storyId / 10000; }
    static int getMissionIdByStoryId(int storyId) { return storyId % 10000 / 100; }
    static int getWorldIdByStoryId();
    static int getMissionIdByStoryId();
    // Both append. "item/count;item/count"; a piece without a count is left out.
    static void splitItemString(const std::string& text, std::vector<int>& itemIds, std::vector<int>& counts);
    static void slipt(std::vector<int>& numbers, const std::string& text, char separator);

    // ---- The server's values
    // The keys of the last gate passed, and of the last main and branch mission passed in the gate after it.
    PROPERTY(int, FinBigLVl)
    PROPERTY(int, FinMainLvl)
    PROPERTY(int, FinBranchLvl)
    PROPERTY(int, FaerieBigLVl)
    PROPERTY(int, FaerieMainLvl)
    PROPERTY(int, FaerieBranchLvl)

    void sendAllMissionKeyToServer();
    void sendMissionKeyToServer(int gate = 0);
    void sendGateOpenInfoToServer();
    bool getMissionFromServer(int = 0) const { return valuesArrived_; }
    void setMissionFromServerFlag(bool arrived, int = 0) { valuesArrived_ = arrived; }
    bool isProgressComing() const;  // it was asked for, and nothing is known yet
    void checkBigGateOpenFlag();    // has the server note each gate whose conditions are met
    static int getMissionValueByKey(int key);

    int getBigGateThroughID() const { return getMissionValueByKey(getFinBigLVl()); }
    int getMainMissionThroughID() const { return getMissionValueByKey(getFinMainLvl()); }
    int getBranchMissionThroughID() const { return getMissionValueByKey(getFinBranchLvl()); }
    int getFaerieBigGateThroughID() const;  // 1000 before the first
    int getFaerieMainMissionThroughID() const { return getMissionValueByKey(getFaerieMainLvl()); }
    int getFaerieBranchMissionThroughID() const { return getMissionValueByKey(getFaerieBranchLvl()); }
    int getBigGateThroughIDByGateId(int gate) const;  // these three: of the gate's difficulty
    int getMainMissionThroughIDByGateId(int gate) const;
    int getBranchMissionThroughIDByGateId(int gate) const;
    void insetMissionValueToMap(int /*key*/, int /*value*/) {}  // commonDataManager keeps them

    int getMissionScore(int gate, int mission, int type) const;        // the best
    int getMissionEvalueation(int gate, int mission, int type) const;  // the best grade
    int getSCount(int gate) const;                                     // stars
    bool checkScountEnough(int gate) const { return getSCount(gate) >= getGateNeedSCount(gate); }
    bool getBigGateOpenFlag(int gate) const;
    bool isBigGateClothArchived(int gate) const;                   // the player has its suit
    static int getFaerieMaxNum() { return 3; }                     // tries of a hard mission each day
    int getFaerieLastTime(int gate, int mission, int type) const;  // tries left today
    int getFaerieBuyTime(int gate, int mission, int type) const;   // tries bought today

    // ---- States
    GATE_UNLOCK_CONDITION getBigGateState(int gate) const;
    bool isBigGateUnlocked(int gate) const { return getBigGateState(gate) > GATE_UNLOCK_CONDITION_UNLOCK; }
    bool isBigGateThroughed(int gate) const { return getBigGateState(gate) == GATE_UNLOCK_CONDITION_THROUGH; }
    bool isFaerieGateOpen() const { return isBigGateThroughed(2); }
    int getCurrentWorld(int gateType) const;  // the highest gate that is unlocked

    MISSION_STATE getMissionState(int gate, int mission, int type) const;
    bool isMissionOpen(int gate, int mission, int type) const;
    bool isMissionChallenged(int gate, int mission, int type) const;
    bool isThroughMission(int gate, int mission, int type) const;
    bool enterNextMisison(int gate, int mission, int type) const { return isMissionOpen(gate, mission + 1, type); }
    int getBigGateOpenMissionNum(int gate, int type) const;
    int getCurrentInMissionByGateId(int gate) const;                      // at least 1
    std::vector<MissionTotalInfo*> getBigGateAllMission(int gate) const;  // the open ones
    int getMainMissionFinishNum(int gate) const;

    // ---- Playing. These answer 1 or 0, and tell the player why not.
    int canEnterMission(int gate, int mission, int type) const;
    int enterMission(int gate, int mission, int type);
    int canClearnoutMission(int gate, int mission, int type, int runs) const;  // to sweep
    int ClearnoutMission(int gate, int mission, int type, int runs);
    static bool maySweepTenTimes();

    PROPERTY(int, GateType)  // the difficulty chosen last

    // The play under way, as the scripts note it.
    PROPERTY(int, recordGateId)
    PROPERTY(int, recordMissionId)
    PROPERTY(int, recordMissionType)
    PROPERTY(int, recordRewardGold)
    PROPERTY(int, recordRewardDiamond)
    PROPERTY(int, recordScore)
    PROPERTY(int, recordEvaluation)
    PROPERTY(int, recordExp)
    PROPERTY(std::vector<int>, RecordLabels)  // the score of each round
    void setRewardInfo(const std::vector<int>& itemIds, const std::vector<int>& counts);
    std::vector<int> getRewardIdVec() const { return rewardIds_; }
    std::vector<int> getRewardNumVec() const { return rewardCounts_; }
    void cleanGateRecordInfo();                  // all but the mission's name and the rounds
    void setMissionScore(int score, int grade);  // of the recorded mission, where they are its best; here only

    void cleanCleanOutGift() { sweeps_.clear(); }
    void addCleanOutGift(const _strCleanOut& sweep) { sweeps_.push_back(sweep); }
    std::vector<_strCleanOut> getCleanOutGift() const { return sweeps_; }
    int getCleanOutGiftNum() const { return static_cast<int>(sweeps_.size()); }

    // Copies of what was worn for the last mission or duel.
    void addChangeClothInfo(const clothesItemDetail* cloth);
    void setChangeClothInfoInUsed(const clothesItemDetail* cloth);
    clothesItemDetail* getChangeClothById(int itemId) const;
    clothesItemDetail* getChangeClothDetailByIndex(int index) const;
    std::vector<int> getChangeCloth() const;
    int getChangeClothSize() const { return static_cast<int>(worn_.size()); }
    void clernChangeClothTable() { worn_.clear(); }

    // ---- Star rewards, named by their gate and their number of stars
    RewardS* getBigGateSRewardInfo(int gate) const;
    Scount* getBigGateSRewardByGateIdAndScount(int gate, int stars) const;
    SWORDTYPE getSRewardState(int gate, int stars) const;
    bool canReceiveSReward(int gate, int stars) const { return getSRewardState(gate, stars) == SWORDTYPE_UNRECEIVE; }
    bool hasUnReceivedSReward(int gate) const;
    void fixSRewardInfo(int gate, int stars);  // marks it taken, here only

    // ---- Through rewards, for passing a mission
    SWORDTYPE getThroughRewardState(int gate, int mission, int type) const;
    bool isThroughRewardStateReceived(int gate, int mission, int type) const;
    bool isThroughRewardCanReceived(int gate, int mission, int type) const;
    void setThroughRewardReceivedFlag(int gate, int mission, int type);  // here only

    // Up to four to show: those that can be claimed, then those to come.
    std::vector<STRMISSIONBASIC> getAllUnReceivedSReward() const;
    std::vector<STRMISSIONBASIC> getAllUnReceivedThroughReward() const;
    // How many can be claimed.
    int getUnReceivedSRewardNum() const;
    int getUnReceivedThrouchRewardNum() const;
    int getAllUnReceivedRewardNum() const { return getUnReceivedSRewardNum() + getUnReceivedThrouchRewardNum(); }

private:
    const BigGateMission* gateOrCurrent(int gate) const;
    const MissionInfo& info(int gate, int mission, int type) const;  // an empty one for no mission
    std::vector<int> throughKeys() const;
    int triesValue(int gate, int mission, int type) const;
    bool hasTriesLeft(int gate, int mission, int type) const;
    std::vector<STRMISSIONBASIC> starRewardsIn(SWORDTYPE state) const;
    std::vector<STRMISSIONBASIC> throughRewardsIn(SWORDTYPE state) const;

    bool loaded_ = false;
    std::map<int, Ref<BigGateMission>> gates_;
    std::vector<int> openKeys_;
    bool asked_ = false, valuesArrived_ = false;

    std::vector<int> rewardIds_, rewardCounts_;
    std::vector<_strCleanOut> sweeps_;
    std::vector<Ref<clothesItemDetail>> worn_;
};

inline MissionManager& missions() { return *MissionManager::getInstance(); }
