// What OK does, and what a mission shows of the score.
#include <algorithm>
#include <numeric>
#include <set>

#include "Classes/core/CommonUtils.h"
#include "Classes/core/MusicManager.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/nodes/RichTextLabel.h"
#include "Classes/core/player/MissionScores.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/tables/ItemXMLManager.h"
#include "Classes/core/util/Text.h"
#include "Classes/fitting/dressing/CScoreProxy.h"
#include "Classes/fitting/dressing/CSearchClothesProxy.h"
#include "Classes/fitting/dressing/FittingRoomScene.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/result/showTimeScene.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/net/cmd/Goods.h"
#include "Classes/story/StoryTables.h"
#include "Classes/ui/tipS.h"
#include "engine/anim/Armature.h"
#include "engine/draw/Sprite.h"
#include "engine/io/Files.h"

namespace {

constexpr int kPress = 1111;               // in the OK button
constexpr int kBars = 100, kBarValue = 2;  // a bar's tag: + its style's code
constexpr int kScoreAPoint = 875;          // on a bar

bool isDressed(const std::vector<int>& itemIds) {
    std::vector<int> subTypes;
    for (int id : itemIds) subTypes.push_back(ItemXMLManager::getInstance()->getItemSubType(id));
    return coversBody(subTypes);
}

// For the scene that shows the result.
void recordOutfit(const Clothes& worn) {
    auto* missions = MissionManager::getInstance();
    missions->clernChangeClothTable();
    for (const auto& cloth : worn) {
        missions->setChangeClothInfoInUsed(cloth);
        logLine("add change cloth id is %d", cloth->itemID);
    }
}

}  // namespace

// --- The task

void FittingRoomScene::getTaskName(std::string& name, std::string& description) {
    const auto room = StoryRoom::read(me().newRoomWorld, StoryRoom::IfMissing::Nothing);
    const StoryTask* task = room ? room->findTask(me().newRoomMission, occasion_.type) : nullptr;
    if (!task) return logLine("没有找到本地任务数据");
    name = task->name;
    description = task->mission;
}

void FittingRoomScene::addTaskBar(const std::string& description) {
    Ui frame = topBar_.addSprite("ui/commonUI/commonUI_someBG10.png", {180, 10}).z(-1);
    frame.addSprite("ui/plotUI/plotUI_unnamed1.png", {60, 18});
    createRichTextLabel(description, frame, {0, 0.5f}, {80, 20}, {500, 20},
                        {.color = ink::kChestnut, .fontSize = 20, .strokeColor = ink::kBark});
}

void FittingRoomScene::initMissionPartUI() {
    const MissionInfo* mission = missionInfo();
    if (!mission || mission->KeyLabel.empty()) return;
    const auto poles = splitToVec(mission->Label, ",");
    float y = 1020 - screenOffset();
    for (int label : splitToVec(mission->KeyLabel, ",")) {
        const int pole = label >= 0 && label < std::ssize(poles) ? poles[label] : 0;
        if (Ui bar = Ui(this).add(CommonUtils::createSingleLabel(label, pole), {70, y})) {
            bar.tag(kBars + styleCode(label, pole));
            bar.addLabel("0", 22, {82, 18}).font(fonts::kYaHei).stroke(5).z(1).tag(kBarValue);
            labelBars_.push_back(bar);
        }
        y -= 40;
    }
}

void FittingRoomScene::setScore() {
    if (!occasion_.isMission()) return;
    auto* scoring = CScoreProxy::getInstance();
    const big_level* level = scoring->getBigLevelByMisson(occasion_.gate, occasion_.mission);
    auto worn = getInUsedClothVec();
    std::vector<int> scores;
    scoring->getLabelGrade(worn, level, scores);
    for (const Ui& bar : labelBars_) {
        const std::size_t label = (bar.node()->getTag() - kBars - 1) / 2;
        bar[kBarValue].number(label < scores.size() ? scores[label] / kScoreAPoint : 0);
    }
    if (!level) return;
    const unsigned total = std::accumulate(scores.begin(), scores.end(), 0u);
    const bool isBoss = MissionManager::getInstance()->isBossGate(occasion_.gate, occasion_.mission, occasion_.type);
    constexpr const char* kGlows[] = {"okshangshuo1", "okshangshuo2", "okshangshuo3"};
    glow_.play(kGlows[glowLevel(isDressed(worn), isBoss, total, level->targetScore) - 1]);
}

// --- OK

void FittingRoomScene::sendToScore() {
    leaves_ = false;
    ok_.ifThere(kPress).remove();
    MusicManager::getInstance()->playEffect("sound_OKBegin.mp3", MUSICTYPE_VOICE, false);
    if (constexpr const char* kSheet = "animation/OkBtnAnimation/OkBtnAnimation0.plist"; Files::get().exists(kSheet))
        ArmatureStore::get().add("animation/OkBtnAnimation/OkBtnAnimation0.png", kSheet,
                                 "animation/OkBtnAnimation/OkBtnAnimation.ExportJson");
    if (auto* press = Armature::create("OkBtnAnimation")) {
        ok_.add(press, ok_.middle()).z(100).tag(kPress);
        press->play("OkBtn", -1, -1, 0);
    }
    saveInfo();
}

void FittingRoomScene::saveInfo() {
    const Clothes worn = wardrobe_.worn();
    if (!wardrobe_.unsaved(me().bag).empty() && !isDressed(itemIdsOf(worn))) {
        logLine("身上必须穿戴(连衣裙)或者(上衣裤子)");
        tipS::createWithXml("FittingRoomScene_mustHaveEquip");
        return;
    }
    if (occasion_.isNovice()) return finishNoviceMission(worn);
    if (occasion_.isMission()) return haveGraded(worn);
    if (occasion_.isDuel()) return startDuel(worn);
    saveOutfit(itemIdsOf(worn));
}

void FittingRoomScene::saveOutfit(const std::vector<int>& itemIds) {
    TalkingDataManager::onGuideEventOnce("Guide_baocunxinxiang_onlyone");
    nextOutfit_ = itemIds;
    schedule(method(this, &FittingRoomScene::sendNextOutfit));
    sendNextOutfit(0);
}

// What it changes is only known once the save before it has been answered or refused.
void FittingRoomScene::sendNextOutfit(float) {
    if (GameNetDelegate::sharedDelegate()->isUnderWay(cmd::kChangeClothes)) return;
    unschedule(method(this, &FittingRoomScene::sendNextOutfit));
    const auto [on, off] = wardrobe_.unsaved(me().bag, std::exchange(nextOutfit_, {}));
    if (!on.empty() || !off.empty())
        GameNetDelegate::sharedDelegate()->CS_Set_Cloth_State(wardrobe_.model().wearer, on, off);
}

void FittingRoomScene::haveGraded(const Clothes& worn) {
    logLine("OK,前去评分");
    const auto itemIds = itemIdsOf(worn);
    if (!GameNetDelegate::sharedDelegate()->CS_Mission_CheckPoint_Grade(
            occasion_.gate, occasion_.mission, occasion_.type, {itemIds.begin(), itemIds.end()}))
        return;
    recordOutfit(worn);
    if (!wardrobe_.model().isNpc) saveStoryOutfit(worn);
}

void FittingRoomScene::saveHighScoreInfo(int score) {
    const auto graded = MissionManager::getInstance()->getChangeCloth();
    if (!graded.empty()) saveMissionHighScore(occasion_.gate, occasion_.mission, score, graded);
}

void FittingRoomScene::startDuel(const Clothes& worn) {
    logLine("竞技场战斗结算：对手ID%d", occasion_.competitor);
    std::vector<int> uniqueIds;
    for (const auto& cloth : worn) uniqueIds.push_back(cloth->uniqueID);
    if (GameNetDelegate::sharedDelegate()->CS_Arena_Start_Pk(occasion_.competitor, itemIdsOf(worn), uniqueIds))
        recordOutfit(worn);
}

void FittingRoomScene::saveStoryOutfit(const Clothes& worn) {
    const bool isPlayer = wardrobe_.model().wearer == kClothWorn;
    Outfit& outfit = isPlayer ? me().storyClothes : me().storyHouseClothes;
    outfit.clear();
    for (const auto& cloth : worn) {
        logLine(isPlayer ? "剧情保存换装 %d" : "管家剧情保存换装 %d", cloth->itemID);
        outfit.push_back({cloth->uniqueID, cloth->itemID, kClothWorn});
    }
}

void FittingRoomScene::finishNoviceMission(const Clothes& worn) {
    constexpr int kScore = 74'416, kGrade = 6;
    const bool isGirl = getSex() == 1;
    TalkingDataManager::onGuideEventOnce(format("Guide_Settle_%d_%d", 0, 0));
    recordOutfit(worn);
    saveStoryOutfit(worn);
    if (std::ranges::count(itemIdsOf(worn), isGirl ? 201'668 : 201'387) > 0)
        showTimeScene::createShowTimeScene(kScore, kGrade, {}, {}, 0, 0);
    else
        tipS::createWithXml(isGirl ? "FittingRoomScene_novic_tip_equipSpicalSuit_girl"
                                   : "FittingRoomScene_novic_tip_equipSpicalSuit_boy");
}

void FittingRoomScene::changeClothesSuccess(const std::vector<int>& uniqueIds, const std::vector<int>& itemIds,
                                            const std::vector<int>&) {
    logLine("保存服装成功");
    tipS::createWithXml("FittingRoomScene_saveClothesSuccess");
    for (std::size_t i = 0; i < std::min(uniqueIds.size(), itemIds.size()); ++i)
        wardrobe_.renumber(itemIds[i], uniqueIds[i], me().bag);
    if (!nextOutfit_.empty()) sendNextOutfit(0);
    if (std::exchange(leaves_, false)) backToTheGame();
}
