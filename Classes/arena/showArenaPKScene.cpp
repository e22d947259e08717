// The stage of a duel, its rounds and its winner.
#include "Classes/arena/showArenaPKScene.h"

#include <algorithm>

#include "Classes/arena/ArenaWidgets.h"
#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/core/MusicManager.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Numbers.h"
#include "Classes/core/util/OneLine.h"
#include "engine/anim/Armature.h"
#include "engine/draw/BitmapLabel.h"
#include "engine/draw/DigitLabel.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ProgressTimer.h"

using namespace arena_ui;

namespace {

constexpr std::size_t kRounds = 5;
constexpr int kFrontZ = 10;
constexpr const char* kArmatures[] = {"jjcbeijing",       "jjquan",          "jjchouguangxiao", "jjczhongguangxiao",
                                      "jjcqianguangxiao", "shouhuguangxiao", "sishuxing",       "zengyibuff"};

std::string fileOf(const char* armature) { return format("skill/%s/%s.ExportJson", armature, armature); }
void playSound(const char* name) { MusicManager::getInstance()->playMusic(name, MUSICTYPE_VOICE, false); }
void setSpeed(float speed) { director().getScheduler().setTimeScale(speed); }
float floorY() { return screenOffset() / 2 + 200; }
float bannerY() { return screenOffset() > 140 ? 568 : 950 - screenOffset(); }

// What a round is judged by; "" when the subject doesn't say.
std::string stylePicture(const std::vector<int>& labels, std::size_t round) {
    static constexpr const char* kPoles[kRounds][2] = {
        {"Grace", "Lively1"}, {"Mature1", "Cute1"}, {"Cool1", "Warm1"}, {"Simple1", "Gorgeous1"}, {"Pure1", "Sexy1"}};
    const int label = round < labels.size() ? labels[round] : 0;
    return label == 1 || label == 2 ? format("ui/commonUI/tag_%s.png", kPoles[round][label - 1]) : "";
}

}  // namespace

Scene* showArenaPKScene::scene(int score, int gold, int crystals, const std::vector<int>& giftIds,
                               const std::string& enemyNick, int enemySex, const std::vector<int>& enemyClothes,
                               const std::vector<roundOne>& ownRounds, const std::vector<roundOne>& enemyRounds) {
    auto* scene = Scene::create();
    auto* duel = create();
    duel->score_ = score;
    duel->gold_ = gold;
    duel->crystals_ = crystals;
    duel->giftIds_ = giftIds;
    duel->enemyNick_ = enemyNick;
    duel->enemySex_ = enemySex;
    duel->enemyClothes_ = enemyClothes;
    duel->own().rounds = ownRounds;
    duel->enemy().rounds = enemyRounds;
    duel->roundCount_ = static_cast<int>(std::min({kRounds, ownRounds.size(), enemyRounds.size()}));

    scene->setTag(kSceneTag);
    scene->addChild(duel, 0, kTag);
    return scene;
}

// ---- The stage

bool showArenaPKScene::init() {
    arena().getLabelVecBySubId(arena().getSubject_id(), styleLabels_);
    skillTable_ = readSkillTable();
    for (const char* armature : kArmatures) ArmatureStore::get().add(fileOf(armature));

    const Ui stage(this);
    addEffect(stage, "jjcbeijing", "jjcbeijing", {320, 568}, -1);
    backdrop_ = stage.add(Armature::create("jjchouguangxiao"), {320, 568}).z(-1).hide();
    backdrop_.scale(1, (screenTop() - screenBottom()) / 960);
    cards_ = stage.addNode().z(5).hide();
    skipButton_ = stage.addButton("ui/iconUI/commonUI_skip.png", {595, screenBottom() + 55})
                      .onTap(method(this, &showArenaPKScene::showWinnerAtOnce));
    setTouchEnabled(true);
    return true;
}

void showArenaPKScene::onEnter() {
    Layer::onEnter();
    MusicManager::getInstance()->fadeInBackMusic("music_arenaCombat.mp3");
    addEmblem();
    addScoreBoard();
    const std::vector<int> worn = arena().getSubjectClothes();
    logLine("change cloth number is %d", worn.size());
    addSide(own(), MyTools::getSelfSex(), worn);
    addSide(enemy(), enemySex_, enemyClothes_);
    runAction(act::after(1, method(this, &showArenaPKScene::firstMoveEnd)));
}

void showArenaPKScene::onExit() {
    Layer::onExit();
    setSpeed(1);
    MusicManager::getInstance()->fadeOutBackMusic();
    for (const char* armature : kArmatures) ArmatureStore::get().remove(fileOf(armature));
}

void showArenaPKScene::addEmblem() {
    auto begin = [this] {
        if (roundCount_ == 0) return showWinner();
        gameSpeedChange();
        showSkill();
    };
    Ui(this)
        .addSprite("ui/arenaUI/arena_vs.png", {320, 568})
        .scale(5)
        .z(kFrontZ)
        .tag(kEmblemTag)
        .run(act::sequence({act::scaleTo(0.5f, 1), act::delay(0.5f), act::moveBy(0.2f, {50, 0}),
                            act::spawn({act::moveBy(0.5f, {-500, 0}), act::fadeOut(0.5f)}), act::call(begin),
                            act::removeSelf()}));
}

void showArenaPKScene::addScoreBoard() {
    Ui board = Ui(this).addSprite("ui/arenaUI/arena_vsScore.png", {320, 1280 - screenOffset()}).z(kFrontZ);
    board.run(act::moveBy(1, {0, -200}));
    auto addPlate = [&](const char* picture, float x, const std::string& nick, float nickX, float scoreX) {
        Ui plate = board.addSprite(picture, {x, 30});
        plate.addLabel(oneLine(nick, kLongestName), 28, {nickX, 80}).stroke(ink::kBark, 1).fit({180, 50});
        return plate.add(BitmapLabel::create("0", "fonts/sorce_a.fnt"), {scoreX, 40}).scale(0.5f);
    };
    own().scoreLabel = addPlate("ui/arenaUI/arena_nameBG.png", -120, MyTools::getCCStringForKey("userNick"), 100, 100);
    enemy().scoreLabel = addPlate("ui/arenaUI/arena_enemyBG.png", 230, enemyNick_, 130, 140);
}

void showArenaPKScene::addSide(Side& side, int sex, const std::vector<int>& clothes) {
    const Ui stage(this);
    side.barGround =
        stage.addSprite("ui/arenaUI/arenaProgressBack.png", {320 - 60 * side.mirror(), floorY() + 300}).z(1).hide();
    side.bar = side.barGround.addProgress("ui/arenaUI/arenaProgress.png", {1, 0}).anchor(0, 0);
    if (auto* bar = side.bar.as<ProgressTimer>()) bar->setBarChangeRate({0, 1});

    side.figure = Ui(addFigure(stage, sex, clothes, side.x - 500 * side.mirror())->getSn());
    side.figure.run(act::moveTo(1, {side.x, floorY()}));
    addEffect(side.figure, "jjquan", "jjquan", {0, -30}, -1);
    side.effects = stage.addNode({side.x, 200}).z(1);
}

void showArenaPKScene::Side::pose(const char* first) const {
    auto* body = figure.as<SkeletonAnimation>();
    if (!body) return;
    if (first && body->setAnimation(0, first, false))
        body->addAnimation(0, "daiji1", true);
    else
        body->setAnimation(0, "daiji1", true);
}

void showArenaPKScene::firstMoveEnd() {
    for (const Side& side : sides_) side.barGround.show();
}

void showArenaPKScene::gameSpeedChange() { setSpeed(1.5f); }

// ---- Steps

bool showArenaPKScene::ccTouchBegan(Touch*) {
    if (step_ >= kAfterWinner && step_ < kLeaving) nextStep();
    return false;
}

void showArenaPKScene::nextStep() {
    logLine("now step=%d", ++step_);
    if (step_ < roundCount_) {
        showSkill();
    } else if (step_ <= kWinner) {
        showWinner();
    } else if (step_ == kAfterWinner) {
        if (hasWon()) return;
        showGiftInfo();
        playSound("sound_Lose.mp3");
    } else if (step_ == kStars && hasWon()) {
        showComment2();
        playSound("sound_Victory.mp3");
    } else if (step_ == kRewards) {
        showGiftInfo();
    } else {
        runNextScene();
    }
}

// ---- Scoring a round

void showArenaPKScene::startBattle() {
    constexpr float kHeadroom = 5000;
    playSound("sound_scoreUp.mp3");
    const float fullBar =
        static_cast<float>(std::max(totalScore(own().rounds), totalScore(enemy().rounds))) + kHeadroom;
    for (Side& side : sides_) scoreRound(side, fullBar);
    runAction(act::after(2, method(this, &showArenaPKScene::nextStep)));
}

void showArenaPKScene::scoreRound(Side& side, float fullBar) {
    constexpr int kProudAbove = 10'000;
    const Ui stage(this);
    const roundOne& round = side.rounds[step_];
    const int bonus = saturatedSum(round.finalScore, -round.baseScore);

    Ui style = stage.addSprite(stylePicture(styleLabels_, step_), {side.x, screenBottom() + 200});
    style.z(kFrontZ)
        .tag(kStyleTag + side.index)
        .run(act::sequence(
            {act::jumpBy(0.5f, {0, 50}, 100, 2), act::delay(0.5f), act::fadeOut(0.5f), act::removeSelf()}));
    style.addLabel(format("+%d", round.finalScore), 25, {std::max(70.f, style.size().width + 36), 30})
        .stroke(ink::kBark, 1);

    const std::string change = bonus == 0 ? "" : format(bonus > 0 ? "+%d" : "%d", bonus);
    stage.add(DigitLabel::create(change, "skill/myNumbers.png", 48, 128, '*'), {side.x, 700 - screenOffset()})
        .anchor(0.5f, 0.25f)
        .z(kFrontZ)
        .tag(kBonusTag + side.index)
        .run(act::sequence({act::spawn({act::moveBy(1, {0, 100}), act::fadeOut(1)}), act::removeSelf()}));

    const int before = std::exchange(side.total, saturatedSum(side.total, round.finalScore));
    scoreAnimation(side);
    side.bar.run(act::progressFromTo(1, ratio(before, fullBar) * 100, ratio(side.total, fullBar) * 100));

    if (bonus < 0) side.figure.run(act::sequence({act::moveBy(0.1f, {-20, 0}), act::moveBy(0.1f, {20, 0})}));
    side.pose(bonus < 0 ? "beimo-jingya" : round.finalScore > kProudAbove ? "beimo-shuang" : "daijifachou");
}

// The label runs after the total: fast at first, the last ten points one by one.
void showArenaPKScene::scoreAnimation(Side& side) {
    runAction(act::after(0.05f, [&side, this] {
        const int shown = String(side.scoreLabel.text()).intValue();
        if (!side.scoreLabel || shown >= side.total) return;
        side.scoreLabel.number(shown < side.total - 10 ? static_cast<int>(shown * 0.4 + side.total * 0.6) : shown + 1);
        scoreAnimation(side);
    }));
}

// ---- The winner

void showArenaPKScene::showWinnerAtOnce() {
    stopAllActions();
    for (Side& side : sides_) {
        side.effects.clear();
        if (Node* body = side.figure) body->stopAllActions();
        side.figure.at(side.x, 200);
        side.pose(nullptr);
    }
    cards_.hide().clear();
    backdrop_.hide();
    for (int tag = kEmblemTag; tag <= kBonusTag + 1; ++tag) removeChildByTag(tag);
    showWinner();
}

void showArenaPKScene::showWinner() {
    step_ = kWinner;
    setSpeed(1);
    skipButton_.hide();
    for (Side& side : sides_) {
        side.total = totalScore(side.rounds);
        side.scoreLabel.number(side.total);
        side.barGround.hide();
    }
    auto addBanner = [this](bool won, float x, float way) {
        return Ui(this)
            .addSprite(won ? "ui/arenaUI/arena_win.png" : "ui/arenaUI/arena_lose.png", {x, bannerY()})
            .z(kFrontZ)
            .run(act::moveBy(0.5f, {way, 0}));
    };
    const Ui ownBanner = addBanner(hasWon(), -160, 300), enemyBanner = addBanner(!hasWon(), 800, -300);
    runAction(act::after(2, [=, this] { movePlayerCenter(enemyBanner, ownBanner); }));
    playSound("sound_checkWin.mp3");
}

void showArenaPKScene::movePlayerCenter(const Ui& enemyBanner, const Ui& ownBanner) {
    enemyBanner.run(act::sequence({act::moveBy(0.5f, {300, 0}), act::removeSelf()}));
    enemy().figure.run(act::sequence({act::moveBy(0.5f, {500, 0}), act::hide()}));
    ownBanner.run(act::moveTo(1, {320, bannerY()}));
    own().figure.run(act::moveTo(1, {320, floorY()}));
    runAction(act::after(1, [this] { hasWon() ? showComment() : nextStep(); }));
}
