#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/core/player/MissionScores.h"
#include "engine/base/Object.h"

// The records of "table/levels.xml". They hold no progress: a field that is called a key names the common data in
// which the server keeps it. Chapters are called gates; the hard twin of gate N is N + 1000, a "faerie" gate.

enum eMissionType { MAIN_MISSION_TYPE = 0, BRANCH_MISSION_TYPE = 1, MISSION_TYPE_MAX = 2 };
enum GATETYPE { GATE_TYPE_COMMON = 1, GATE_TYPE_FAERIE = 2 };

struct MissionInfo : Object {
    int ID = 0;
    int MissionType = MAIN_MISSION_TYPE;
    std::string Name;
    int ResultScore = 0;       // key of the best score
    int ResultEvaluation = 0;  // key of the best grade
    int RewardFinishFlag = 0;
    int TargetScore = 0;
    int Npc = 0;           // whose affection it unlocks
    std::string Label;     // the pole asked for in each round, joined by ","
    std::string KeyLabel;  // the rounds that weigh more
    int MainLabelAdd = 0, SubLabelAdd = 0;
    int Style = 0, StyleMode = 0;
    int NeedPower = 0;
    int TaskFlag = 0, PlotFlag = 0;
    int NeedMainLevel = 0;  // of a branch: the main mission that comes first
    std::string MissionDes;
    int boss = 0;
    int timesLimitKey = 0;          // key of a hard mission's tries
    int source = 0, sourceNpc = 0;  // who is dressed
    std::string IgnoreClothes;
    int gotoWorldId = 0, gotoMissId = 0;  // the story room and task that lead to it
    std::string gateIcon;
};

struct RewardInfo : Object {
    int ID = 0, Count = 0, Rate = 0;
    bool SReward = false;  // only for the top grade
    std::string Dsc;
};

struct RecommendCloth : Object {
    int ID = 0;
    int Type = 1;
};

// What the score of an outfit needs besides MissionInfo.
struct MissionScoring {
    std::vector<int> styles;        // all of "Style"
    std::vector<int> styleCloth;    // sub-types
    int styleRange = 0;             // percent
    std::map<int, int> clothBonus;  // by item id, of the free and the paid recommended clothes
};

struct MissionTotalInfo : Object {
    int RewardCount = 0, RewardCounte = 0;
    Ref<MissionInfo> pMissionInfo;
    std::vector<Ref<RewardInfo>> rewardVec;         // those of the top grade first
    std::vector<Ref<RewardInfo>> rewardVecThrough;  // for the first pass
    std::vector<Ref<RecommendCloth>> recommendVec;
    // Recommendations that a hard mission sells: cloth, currency (0 gold, 1 diamonds), price, key that tells it is
    // sold.
    std::vector<int> clothesID, moneyType, valueMoney, commonFlag;
    MissionScoring scoring;
};

// One step of a gate's star rewards.
struct Scount : Object {
    int countIndex = 0;  // its bit in the value under RewardS::Flag
    int count = 0;       // stars needed
    std::string ID;      // "item/count;item/count"
    std::string des;
};

struct RewardS : Object {
    int Flag = 0;  // key of the taken steps
    std::vector<Ref<Scount>> RewardSVec;
};

// What a gate asks for besides its missions, before the next one opens.
struct UnlockCondition : Object {
    int NeedSount = 0;
    std::string Name;
    int suitID = 0;
};

struct BigGateMission : Object {
    int worldID = 0;
    std::string worldName;
    int worldScount = 0;  // key of the star count
    int rewardFlag = 0;   // key of the taken through rewards
    int OpenFlag = 0;     // key
    std::vector<Ref<MissionTotalInfo>> MainMissionVec, BranchMissionVec;
    Ref<UnlockCondition> BigGateUnlockCondition;
    Ref<RewardS> S_Reward;
    bool hasValue = false;
    std::vector<int> keys;  // all of the gate and its missions
};

// Names a mission; in a list of star rewards, missionId is the step's number of stars.
struct STRMISSIONBASIC : Object {
    STRMISSIONBASIC(int gate = 0, int mission = 0, int type = 0)
        : gateId(gate), missionId(mission), missionType(type) {}
    int gateId, missionId, missionType;
};

struct ItemUnit : Object {
    int ID = 0, Count = 0;
};

// The gates in the order of the file. A gate that is named twice, and a mission of no gate, are left out.
std::vector<Ref<BigGateMission>> readMissionTable(const std::string& file);
