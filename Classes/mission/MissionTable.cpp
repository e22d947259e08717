#include "Classes/mission/MissionTable.h"

#include <algorithm>

#include "Classes/core/tables/ItemKind.h"
#include "Classes/core/util/Text.h"
#include "engine/base/Format.h"
#include "engine/io/Xml.h"

namespace {

// "1/2;3/4": each piece has at least one number.
std::vector<std::vector<int>> pieces(std::string_view text) {
    std::vector<std::vector<int>> all;
    if (text.empty()) return all;
    for (const auto& piece : split(text, ";")) all.push_back(splitToVec(piece, "/"));
    return all;
}

Ref<BigGateMission> readGate(XmlRow row) {
    Ref<BigGateMission> gate = make<BigGateMission>();
    gate->worldID = row.number("ID");
    gate->worldName = row.text("Name");
    gate->worldScount = row.number("Scount");
    gate->rewardFlag = row.number("RewardFinishFlag");
    gate->OpenFlag = row.number("OpenFlag");
    gate->BigGateUnlockCondition = make<UnlockCondition>();
    gate->BigGateUnlockCondition->NeedSount = row.number("UnlockConditionNeedFlower");
    gate->BigGateUnlockCondition->suitID = row.number("UnlockConditionSuit");
    gate->S_Reward = make<RewardS>();
    gate->S_Reward->Flag = row.number("RewardSFlag");
    for (XmlRow child : row) {
        auto& step = gate->S_Reward->RewardSVec.emplace_back(make<Scount>());
        step->countIndex = child.number("FlowerID");
        step->count = child.number("count");
        step->ID = child.text("Items");
        step->des = child.text("Des");
    }
    gate->keys = {gate->worldScount, gate->rewardFlag, gate->OpenFlag, gate->S_Reward->Flag};
    return gate;
}

Ref<MissionInfo> readInfo(XmlRow row) {
    Ref<MissionInfo> info = make<MissionInfo>();
    info->ID = row.number("ID");
    info->MissionType = row.name() == "BranchLevels" ? BRANCH_MISSION_TYPE : MAIN_MISSION_TYPE;
    info->Name = row.text("Name");
    info->ResultScore = row.number("ResultScore");
    info->ResultEvaluation = row.number("ResultEvaluation");
    info->TargetScore = row.number("TargetScore");
    info->Npc = row.number("LoveNpc");
    info->Label = row.text("Label");
    info->KeyLabel = row.text("KeyLabel");
    info->MainLabelAdd = row.number("MainLabelAdd");
    info->SubLabelAdd = row.number("SubLabelAdd");
    info->Style = row.number("Style");
    info->StyleMode = row.number("StyleMode");
    info->NeedPower = row.number("NeedPower");
    info->TaskFlag = row.number("TaskFlag");
    info->PlotFlag = row.number("PlotFlag");
    info->NeedMainLevel = row.number("NeedMainLevel");
    info->MissionDes = row.text("Mission");
    info->boss = row.number("Boss");
    info->timesLimitKey = row.number("TimesLimitKey");
    info->source = row.number("Source");
    info->sourceNpc = row.number("SourceNpc");
    info->IgnoreClothes = row.text("IgnoreClothes");
    info->gateIcon = row.text("GateIcon");
    if (auto target = numbersIn(row.text("GotoID")); target.size() >= 2) {
        info->gotoWorldId = target[0];
        info->gotoMissId = target[1];
    }
    return info;
}

void readRewards(XmlRow row, const char* attribute, bool topGrade, std::vector<Ref<RewardInfo>>& into) {
    for (const auto& piece : pieces(row.text(attribute))) {
        if (piece.size() != 3) continue;
        auto& reward = into.emplace_back(make<RewardInfo>());
        reward->ID = piece[0];
        reward->Count = piece[1];
        reward->Rate = piece[2];
        reward->SReward = topGrade;
        reward->Dsc = row.text("RewardFinishDsc");
    }
}

void readPaidClothes(XmlRow row, MissionTotalInfo& mission) {
    for (const auto& piece : pieces(row.text("AddHideClothes"))) mission.clothesID.push_back(piece[0]);
    for (const auto& piece : pieces(row.text("NeedCurrency"))) {
        mission.moneyType.push_back(piece[0] - kGoldItem);
        mission.valueMoney.push_back(piece.size() > 1 ? piece[1] : 0);
    }
    mission.commonFlag = numbersIn(row.text("ResultPayStatus"));
}

MissionScoring readScoring(XmlRow row) {
    MissionScoring scoring{
        numbersIn(row.text("Style")), numbersIn(row.text("StyleCloth")), row.number("StyleRange"), {}};
    for (const char* attribute : {"AddClothes", "AddHideClothes"})
        for (const auto& piece : pieces(row.text(attribute)))
            if (piece.size() >= 2) scoring.clothBonus[piece[0]] = piece[1];
    return scoring;
}

void readMission(XmlRow row, BigGateMission& gate) {
    Ref<MissionTotalInfo> mission = make<MissionTotalInfo>();
    const MissionInfo& info = *(mission->pMissionInfo = readInfo(row));
    readRewards(row, "RewardFiveRItems", true, mission->rewardVec);
    readRewards(row, "RewardRItems", false, mission->rewardVec);
    readRewards(row, "RewardFinishItems", false, mission->rewardVecThrough);
    for (const auto& piece : pieces(row.text("AddClothes")))
        mission->recommendVec.emplace_back(make<RecommendCloth>())->ID = piece[0];
    if (gate.worldID > kHardGateOffset && row.has("AddHideClothes")) readPaidClothes(row, *mission);
    mission->scoring = readScoring(row);

    gate.keys.insert(gate.keys.end(), {info.timesLimitKey, info.ResultScore, info.ResultEvaluation});
    (info.MissionType == BRANCH_MISSION_TYPE ? gate.BranchMissionVec : gate.MainMissionVec).push_back(mission);
}

}  // namespace

std::vector<Ref<BigGateMission>> readMissionTable(const std::string& file) {
    std::vector<Ref<BigGateMission>> gates;
    auto find = [&](int id) { return std::ranges::find(gates, id, &BigGateMission::worldID); };
    XmlTable table(file);
    bool amongMissions = false;
    for (XmlRow row : table.root()) {
        amongMissions = amongMissions || row.name() == "MainLevels";
        if (!amongMissions) {
            if (row.name() == "BigLevel" && find(row.number("ID")) == gates.end()) gates.push_back(readGate(row));
        } else if (auto gate = find(row.number("BigLevel")); gate != gates.end()) {
            readMission(row, **gate);
        } else {
            logLine("%s: mission %d belongs to no chapter", file, row.number("ID"));
        }
    }
    return gates;
}
