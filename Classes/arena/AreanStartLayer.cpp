#include "Classes/arena/AreanStartLayer.h"

#include <algorithm>

#include "Classes/arena/ArenaWidgets.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/core/player/Changes.h"
#include "Classes/core/player/UnLockManager.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/core/tables/XMLParser.h"
#include "Classes/room/SceneFlow.h"
#include "Classes/shop/stores/shopManager.h"
#include "engine/anim/Armature.h"
#include "engine/scene/Action.h"
#include "engine/ui/TableView.h"

using namespace arena_ui;

namespace {

// Of "AreanStartLayer".
constexpr Tags kLadder{1}, kTop{2}, kBack{2, 3}, kRanking{2, 7}, kRank{2, 9}, kDaysLeft{2, 10};
constexpr Tags kBottom{3}, kShop{3, 2}, kChallenge{3, 3}, kAttempts{3, 4};
// Of a level's panel.
constexpr Tags kEmblem{1, 1}, kName{2}, kLock{3}, kStars{4}, kPassed{5};
constexpr int kFlipTag = 10000, kArenaRanking = 2;

void challenge(int level) {
    if (arena().BeginChallenge(level)) arena().requestOpponents();
}

}  // namespace

bool AreanStartLayer::init() {
    root_ = ui().addLayout("AreanStartLayer", {320, 0}).tag(1);
    if (!root_) return false;
    root_[kBack].onTap([this] {
        close();
        logLine("---------------------切换场景 MainScene");
        SceneFlow::enterMain();
    });
    root_[kRanking].onTap([] {
        reportArenaTouch(2);
        logLine("enter rank list scene");
        showScriptView("RankList", "popWindow", kArenaRanking);
    });
    root_[kShop].onTap([] {
        reportArenaTouch(11);
        shopManager::getInstance()->createShopAreanLayer();
    });
    root_[kChallenge].onTap([] {
        reportArenaTouch(12);
        challenge(arena().getBigLevel());
    });
    adjustUI();
    refresh();
    initTableView();
    listen(this, kPlayerChanged, [this] { refresh(); });
    return true;
}

void AreanStartLayer::onEnter() {
    Popup::onEnter();
    logLine("---------------------replaceScene AreanStart");
    notifyScripts("ChangeSceneOver", "AreanStart");
}

void AreanStartLayer::onExit() {
    Popup::onExit();
    arena().setStartScore(arena().getScore());
}

void AreanStartLayer::adjustUI() {
    root_[kLadder].stretch().moveBy(0, screenOffset());
    root_[kTop].moveBy(0, -screenOffset());
    root_[kBottom].moveBy(0, screenOffset());
}

void AreanStartLayer::refresh() {
    initAreanLastTime();
    initRankInfo();
    initAreanChallengeTime();
}

void AreanStartLayer::initAreanLastTime() {
    root_[kDaysLeft].text(text("AreanLastDay", arena().getSeasonLastTime())).stroke(3);
}

void AreanStartLayer::initRankInfo() {
    const int rank = arena().getRank();
    root_[kRank]
        .text(rank ? text("arenaSerachPlayer_myRankTitle", rank) : text("arenaSerachPlayer_myRankTitle_none"))
        .stroke(3);
}

void AreanStartLayer::initAreanChallengeTime() { showAttempts(root_[kAttempts], 3); }

Node* AreanStartLayer::getChallengeButton() const { return root_[kChallenge]; }
Node* AreanStartLayer::getAreanShopButton() const { return root_[kShop]; }
bool AreanStartLayer::checkUnLock() const { return UnLockManager::getInstance()->isLockUnLocked("UnLock_Arena"); }

// One row, which scrolls on screens that are too short for it.
void AreanStartLayer::initTableView() {
    const List<int> ladder(root_[kLadder], {.size = {640, 1136}},
                           [](Ui row) { row.add(AreanStartBG::create()).z(1).tag(1); });
    ladder.show({0});
    if (TableView* table = ladder.table()) table->setContentOffset({0, -screenOffset()});
}

// ---- The ladder

bool AreanStartBG::init() {
    root_ = Ui(this).addLayout("AreanStartLayer_BG").tag(1);
    return root_;
}

void AreanStartBG::onEnter() {
    Layer::onEnter();
    initLayer();
}

void AreanStartBG::initLayer() {
    const int score = arena().getScore();
    const int shownScore = arena().getStartScore() >= 1 ? arena().getStartScore() : score;
    shownLevel_ = std::min(arena().getBigLevel(shownScore), arena().getBigLevel());  // a fall isn't played
    logLine("AreanStartBG realLevel = %d,  realScore = %d,", arena().getBigLevel(), score);
    for (int level = 1; level <= kLevels; ++level) fillPanel(level);
    root_.addArmature("hudie", {560, 275}).z(10);
    if (score != shownScore) showOpenAnimation();
}

void AreanStartBG::fillPanel(int level) {
    const Ui panel = root_[level];
    const int stars = arena().getSmallLevelWithBigLevel(level);
    const bool locked = level > shownLevel_, isShown = level == shownLevel_;
    const bool isCurrent = isShown && level == arena().getBigLevel();
    panel[kEmblem].picture(arena().getBigLevelImageNameWithLevel(level)).zooms(!locked).onTap([level, this] {
        BtnTouch(level);
    });
    panel[kName].picture(arena().getBigLevelNameWithLevel(level)).z(5);
    panel[kLock].show(locked);
    panel[kPassed].show(level < shownLevel_ || (isShown && level < kLevels && stars >= searchEmenyDat::kStars));
    lightStars(panel[kStars].z(6).show(isCurrent), stars);
    if (isCurrent) addSelectingAni(panel);
}

void AreanStartBG::BtnTouch(int level) {
    reportArenaTouch(arena().canCallenge(level) ? 13 : 14);
    challenge(level);
}

void AreanStartBG::addSelectingAni(const Ui& panel) {
    addEffect(panel, "diezaixiamian", "guangtuan", {}, -1);
    addEffect(panel, "diezaishangmian", "xiaoxingxing", {}, 10);
}

void AreanStartBG::showOpenAnimation() {
    if (arena().getStartScore() < 1 || shownLevel_ > arena().getBigLevel()) return;
    playFanZhuanAnimationWithLevel(++shownLevel_);
}

void AreanStartBG::playFanZhuanAnimationWithLevel(int level) {
    const int reached = arena().getBigLevel();
    if (level <= arena().getBigLevel(arena().getStartScore()) || level > reached || level > kLevels) return;
    const Ui panel = root_[level];
    if (level == reached) showStarAni(panel[kStars], arena().getSmallLevel());
    Armature* flip = addEffect(panel, "jjcfanzhuan", "jjcfanzhuan", {3, -4}, 2);
    if (!flip) {
        setLevelThrough(level);
        return showOpenAnimation();
    }
    panel[kEmblem].hide();
    panel[kLock].hide();
    flip->setTag(kFlipTag);

    auto dress = [&](const char* name, const std::string& picture) {
        Bone* bone = flip->getBone(name);
        if (!bone) return;
        bone->wear(Skin::create(picture));
        bone->setScale(getOpenAniScale());
    };
    dress("jjcfanzhuan10", "character/fernkinmini/" + arena().getBigLevelImageNameWithLevel(level));
    for (const char* back : {"jjcfanzhuan9", "jjcfanzhuan22"}) dress(back, "ui/arenaUI/arena_Logo0.png");

    flip->setFrameCallback([level, this](Bone*, const std::string& event) {
        if (event == "00") setLevelThrough(level);
    });
    flip->setMovementCallback([this](Armature* ended, MovementEvent event) {
        if (event == MovementEvent::Start) return;
        ended->removeFromParent();
        showOpenAnimation();
    });
}

void AreanStartBG::setLevelThrough(int level) {
    const Ui panel = root_[level];
    panel[kEmblem].show().zooms(true);
    panel[kLock].hide();
    panel[kPassed].show(arena().getSmallLevelWithBigLevel(level) >= searchEmenyDat::kStars && level < kLevels);
    if (level == arena().getBigLevel()) addSelectingAni(panel);
}

void AreanStartBG::showStarAni(const Ui& group, int count) {
    if (count < 1 || count > searchEmenyDat::kStars) return;
    lightStars(group.show(), 0);
    for (int star = 1; star <= count; ++star)
        runAction(act::after(static_cast<float>(star - 1) * 0.2f, [=] { group[{star, 1}].show(); }));
}

float AreanStartBG::getOpenAniScale() const {
    const Node* emblem = root_[1][kEmblem];
    return emblem ? emblem->getScale() : 1;
}
