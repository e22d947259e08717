#include "Classes/mission/result/showTimeScene.h"

#include <algorithm>

#include "Classes/core/Hooks.h"
#include "Classes/core/MusicManager.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/guide/GuidedButtons.h"
#include "Classes/mission/MissionManager.h"
#include "Classes/mission/recommendClothLayer.h"
#include "Classes/mission/result/ExpPanel.h"
#include "Classes/mission/result/LabelScoreShow.h"
#include "Classes/mission/result/ShowUnlockTipView.h"
#include "Classes/ui/LevelUpNote.h"
#include "Classes/ui/items/commonSettleLayer.h"
#include "engine/anim/Armature.h"
#include "engine/draw/DigitLabel.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

namespace {

enum { kBoardTag = 555, kVineTag = 1111, kFirstBlossomTag = 1112, kStampTag = 66666, kRoundsTag = 99998 };
enum { kBoardScore = 2, kFirstStarTag = 4, kStampScore = 10 };

struct Digits {
    const char* picture;
    int width, height;
};
constexpr Digits kPlainDigits{"picture/score_shuzi_a.pvr.ccz", 62, 86};
constexpr Digits kGoldenDigits{"picture/score_shuzi_b.pvr.ccz", 70, 90};

struct Blossom {
    const char* frameEvent;
    Point at;
    float vineSpeed, scale;  // the speed from there on; 0: as before
};
constexpr Blossom kBlossoms[] = {{"flower_1", {1.6f, 124}, 0.5f, 0.75f},
                                 {"flower_2", {-80, 213}, 0.45f, 0.55f},
                                 {"flower_3", {0, 300}, 0.4f, 0.72f},
                                 {"flower_4", {43.5f, 411.5f}, 0.35f, 0.56f},
                                 {"flower_5", {-49.5f, 494.5f}, 0, 0.748f}};
constexpr Point kStarPlaces[] = {{-191, 116}, {-102, 156}, {-8, 169}, {90, 157}, {180, 115}};
constexpr int kMostStarsShown = 10;

void playEffect(const char* name) { MusicManager::getInstance()->playEffect(name, MUSICTYPE_VOICE, false); }

DigitLabel* number(int value, const Digits& digits) {
    return DigitLabel::create(format("%d", value), digits.picture, digits.width, digits.height, '0');
}

void takeUpRecordedMission() {
    me().takeUpMission(missions().getrecordGateId(), missions().getrecordMissionId(),
                       missions().getrecordMissionType());
}

void addTitle(const Ui& layer, int chapter, int mission) {
    enum { kChapter = 1, kChapterTens = 11, kMissionFirst = 2, kMissionSecond = 22 };
    if (chapter < 1 || chapter > 9 || mission < 1) return;
    auto digit = [](int value) { return format("ui/storybeginUI/num%d.png", value % 10); };
    Ui title = layer.addLayout("storyTitle", Hang::Top);
    title[kChapter].picture(digit(chapter));
    title[kChapterTens].hide();
    title[kMissionFirst].picture(digit(mission >= 10 ? mission / 10 : mission));
    title[kMissionSecond].show(mission >= 10).picture(digit(mission));
}

}  // namespace

int countTowards(int score, int shown) {
    if (shown < score - 10) return static_cast<int>(shown + (score - shown) * 0.26);
    return shown < score ? shown + 1 : shown;
}

showTimeScene* showTimeScene::createShowTimeScene(int score, int evaluation, const std::vector<int>& rewardIds,
                                                  const std::vector<int>& rewardCounts, int expGained, int goldGained) {
    Scene* result = scene(score, evaluation, rewardIds, rewardCounts, expGained, goldGained);
    director().replaceScene(result);
    return child<showTimeScene>(result, kTag);
}

Scene* showTimeScene::scene(int score, int evaluation, const std::vector<int>& rewardIds,
                            const std::vector<int>& rewardCounts, int expGained, int goldGained) {
    auto* scene = Scene::create();
    auto* layer = create(me().fittingRoomSex, missions().getChangeCloth(), kUsualPriority);
    layer->score_ = score;
    layer->evaluation_ = std::clamp(evaluation, 0, kMostStarsShown + 1);
    layer->rewardIds_ = rewardIds;
    layer->rewardCounts_ = rewardCounts;
    layer->expGained_ = expGained;
    layer->goldGained_ = goldGained;
    logLine("玩家得分情况：%d, %d", score, evaluation);
    scene->setTag(kSceneTag);
    scene->addChild(layer, 0, kTag);
    return scene;
}

bool showTimeScene::init() {
    if (!heroShowLayer::init(0)) return false;
    Ui backdrop = Ui(this).addSprite("picture/bg_showTime.png", {320, 568}).z(-2);
    backdrop.scale(1, ratio(std::max(1136.f, screenTop() - screenBottom()), backdrop.size().height));
    Ui(getSn()).at(260, screenOffset() / 2 + 200);
    addTitle(this, missions().getrecordGateId() % kHardGateOffset, missions().getrecordMissionId());
    return true;
}

void showTimeScene::onEnter() {
    heroShowLayer::onEnter();
    if (next_ != kBoard) return;
    logLine(" current gate type is %d", me().fittingRoomType);
    if (auto* mission =
            missions().getMissionInfoByID(me().fittingRoomWorld, me().fittingRoomMission, me().fittingRoomType))
        goldenScore_ = mission->pMissionInfo->TargetScore;
    nextStep();
}

bool showTimeScene::passed() const { return evaluation_ >= kGradePassed; }

void showTimeScene::nextStep() {
    switch (next_++) {
        case kBoard: return showBoard();
        case kStamp: return showStamp();
        case kAside: return moveStampAside();
        case kBack: return goBack();
    }
}

bool showTimeScene::ccTouchBegan(Touch*) {
    if ((next_ == kAside || next_ == kBack) && !stamping_ && !commonSettleLayer::getCommonSettleLayer()) nextStep();
    return false;
}

// ---- The score board and the vine

void showTimeScene::showBoard() {
    playEffect("mission_result.mp3");
    if (missions().isCurrentMissionIsBoss()) return nextStep();
    board_ = Ui(this).addSprite("ui/plotUI/plotUI_scorePurple.png", {480, 830}).z(1).tag(kBoardTag);
    board_.add(number(0, kPlainDigits), board_.middle() - Point(0, 55)).scale(0.5f).z(2).tag(kBoardScore);
    growVine();
    schedule(method(this, &showTimeScene::countUp), 0.05f);
    if (score_ >= goldenScore_) showEXP(this, me().exp, expGained_, goldGained_);
}

void showTimeScene::countUp() {
    if (counted_ >= score_) return unschedule(method(this, &showTimeScene::countUp));
    const int before = std::exchange(counted_, countTowards(score_, counted_));
    Ui label = board_[kBoardScore].number(counted_);
    if (counted_ < goldenScore_ || (before >= goldenScore_ && before > 0)) return;
    label.as<DigitLabel>()->setFont(kGoldenDigits.picture, kGoldenDigits.width, kGoldenDigits.height, '0');
    board_.picture("ui/plotUI/plotUI_scoreGolden.png");
}

void showTimeScene::growVine() {
    vine_ = Ui(this).addArmature(format("huateng%d", std::max(evaluation_ - 1, 1))).tag(kVineTag).anchor(0.5f, 0);
    auto* vine = vine_.as<Armature>();
    if (!vine || !vine->isPlaying()) return fadeBoard();
    vine_.at(2 * screenMiddle().x - vine_.size().width / 2, 200);
    vine->setCascading(true);
    vine->setSpeedScale(2.f / 3);
    vine->setFrameCallback([this](Bone*, const std::string& event) { addBlossom(event); });
    vine->setMovementCallback([this](Armature*, MovementEvent event) {
        if (event != MovementEvent::Start) fadeBoard();  // a vine that lacks its last blossom
    });
}

void showTimeScene::addBlossom(const std::string& frameEvent) {
    auto* blossom = std::ranges::find(kBlossoms, frameEvent, &Blossom::frameEvent);
    if (blossom == std::end(kBlossoms)) return;
    const auto index = static_cast<int>(blossom - kBlossoms);
    vine_.addArmature(passed() ? "xingxing" : "huaguduo", blossom->at)
        .scale(blossom->scale)
        .z(100)
        .tag(kFirstBlossomTag + index);
    if (blossom->vineSpeed > 0) vine_.as<Armature>()->setSpeedScale(blossom->vineSpeed);
    if (index == std::clamp(evaluation_ - kGradePassed, 0, 4)) fadeBoard();
}

void showTimeScene::fadeBoard() {
    constexpr float kWait = 2, kFade = 0.5f;
    if (std::exchange(boardFading_, true)) return;
    for (const Ui& node : {vine_, board_, board_[kBoardScore]})
        node.run(act::sequence({act::delay(kWait), act::fadeOut(kFade)}));
    runAction(act::after(kWait + kFade, [this] { ScoreBgCallBack(); }));
}

void showTimeScene::ScoreBgCallBack() {
    nextStep();
    vine_.remove();
}

// ---- The stamp

void showTimeScene::showStamp() {
    playEffect(passed() ? "mission_succes.mp3" : "mission_fail.mp3");
    const Point place(320, 720);
    stamp_ = Ui(this).addArmature(passed() ? "chenggong" : "shibai", place);
    if (auto* stamp = stamp_.as<Armature>()) {
        stamping_ = stamp->isPlaying();
        stamp->setMovementCallback([this](Armature*, MovementEvent event) {
            if (event != MovementEvent::Start) stamping_ = false;
        });
    } else {
        stamp_ = Ui(this).addNode(place);
    }
    stamp_.tag(kStampTag);
    stamp_.add(number(score_, passed() ? kGoldenDigits : kPlainDigits), {0, passed() ? 9.f : -6.f})
        .z(1000)
        .tag(kStampScore)
        .scale(10)
        .run(act::sequence({act::scaleTo(0.3f, 0.85f), act::scaleTo(0.1f, 1.1f), act::scaleTo(0.05f, 1)}));

    for (int star = 0; star < evaluation_ - 1; ++star) {
        auto add = [stamp = stamp_, star] {
            const Point at = star < std::ssize(kStarPlaces) ? kStarPlaces[star] : Point();
            stamp.addArmature("xingxing", at).z(10000).tag(kFirstStarTag + star);
        };
        stamp_.run(act::sequence({act::delay(0.6f + 0.1f * static_cast<float>(star)), act::call(add)}));
    }

    if (missions().getRecordLabels().empty()) return;
    const auto labels =
        missions().getMissionLabels(me().fittingRoomWorld, me().fittingRoomMission, me().fittingRoomType);
    rounds_ = Ui(this).add(LabelScoreShow::create(missions().getRecordLabels(), labels), {320, 410}).tag(kRoundsTag);
}

void showTimeScene::moveStampAside() {
    stamp_.run(act::sequence({act::spawn({act::moveTo(0.5f, {490, 852 - screenOffset()}), act::scaleTo(0.5f, 0.65f)}),
                              act::call([this] { showBtn(); })}));
    rounds_.remove();
}

// ---- Buttons and rewards

void showTimeScene::showBtn() {
    Ui menu = Ui(this).addMenu();
    menu.addItem("ui/plotUI/plotUI_playAgain2.png", {480, 700 - screenOffset()}).onTap([this] { playAgain(); });
    guided::name(
        menu.addItem("ui/btnTagUI/btn_continue.png", {480, 600 - screenOffset()}).onTap([this] { playNext(); }),
        guided::kContinue);
    if (!me().isNoviceWorld()) takeUpRecordedMission();
    nextStep();
    if (passed())
        showRewards();
    else if (auto* advice = recommendClothLayer::open())
        advice->initClothInUsedState();
}

void showTimeScene::showRewards() {
    if (!rewardIds_.empty()) commonSettleLayer::show(rewardIds_, rewardCounts_);
    auto* cards = rewardIds_.empty() ? nullptr : commonSettleLayer::getCommonSettleLayer();
    cards ? cards->setDestoryLayerCb(method(this, &showTimeScene::showLevelUp)) : showLevelUp();
}

void showTimeScene::showLevelUp() {
    if (!isRunning()) return;
    me().setExp(me().exp, expGained_);
    auto* note = sceneChild<LevelUpNote>(LevelUpNote::kTag);
    note ? note->setDestoryLayerCb(method(this, &showTimeScene::showUnlockTip)) : showUnlockTip();
}

void showTimeScene::showUnlockTip() {
    if (!isRunning() || me().fittingRoomType != MAIN_MISSION_TYPE) return;
    if (auto* tip = ShowUnlockTipView::open()) tip->initUI(me().fittingRoomMission);
}

// ---- Ways out

void showTimeScene::playAgain(Object*) {
    if (!missions().canEnterMission(missions().getrecordGateId(), missions().getrecordMissionId(),
                                    missions().getrecordMissionType()))
        return;
    takeUpRecordedMission();
    hooks().enterFittingRoom(0);
}

void showTimeScene::playNext(Object*) {
    TalkingDataManager::onGuideEventOnce(
        format("Guide_BtnContinue_%d_%d", me().fittingRoomWorld, me().fittingRoomMission));
    goBack();
}

void showTimeScene::goBack() {
    if (!std::exchange(mayGoBack_, false)) return;
    if (!passed()) me().isChangeBack = false;
    hooks().backToStory(passed());
}
