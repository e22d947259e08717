#pragma once

#include <string>
#include <vector>

enum eMissionType { MAIN_MISSION_TYPE = 0, BRANCH_MISSION_TYPE = 1, MISSION_TYPE_MAX = 2 };
enum GATETYPE { GATE_TYPE_COMMON = 1, GATE_TYPE_FAERIE = 2 };

// What one round of a sweep brought.
struct _strCleanOut {
    std::vector<int> itemIds;
    int exp = 0;
    int gold = 0;
};

// All missions and how far the player has come. A mission is named by its gate (chapter), its number and its type.
class MissionManager {
public:
    static MissionManager* getInstance();
    static void destoryInstance();

    bool isMissionExist(int gate, int mission, int type) const;
    bool isMissionOpen(int gate, int mission, int type) const;
    bool isThroughMission(int gate, int mission, int type) const;
    bool isBigGateThroughed(int gate) const;
    std::string getMissionName(int gate, int mission, int type) const;
    int getCurrentWorld(int gateType) const;

    void setGateType(int type);
    void setrecordGateId(int gate);
    void setrecordMissionId(int mission);
    void setrecordMissionType(int type);

    void setMissionFromServerFlag(bool received, int spare = 0);
    void checkBigGateOpenFlag();
    void sendAllMissionKeyToServer();
    void sendMissionKeyToServer(int gate);  // 0: the current one
    void insetMissionValueToMap(int key, int value);

    void setThroughRewardReceivedFlag(int gate, int mission, int type);
    void fixSRewardInfo(int gate, int stars);

    // What the result screens show: the score of each round of the mission graded last, and what each sweep brought.
    void setRecordLabels(const std::vector<int>& scores) { recordLabels_ = scores; }
    std::vector<int> getRecordLabels() const { return recordLabels_; }
    void cleanCleanOutGift() { sweeps_.clear(); }
    void addCleanOutGift(const _strCleanOut& sweep) { sweeps_.push_back(sweep); }
    std::vector<_strCleanOut> getCleanOutGift() const { return sweeps_; }
    int getCleanOutGiftNum() const { return static_cast<int>(sweeps_.size()); }

private:
    std::vector<int> recordLabels_;
    std::vector<_strCleanOut> sweeps_;
};
