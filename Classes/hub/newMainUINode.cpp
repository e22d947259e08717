#include "Classes/hub/newMainUINode.h"

#include <cmath>
#include <numbers>

#include "Classes/arena/EquipSkillLayer.h"
#include "Classes/arena/RankingList.h"
#include "Classes/core/Events.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/player/Changes.h"
#include "Classes/core/player/Counters.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/core/scripts/ScriptCalls.h"
#include "Classes/hub/MainScene.h"
#include "Classes/hub/mainUINodeLayer.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/ui/Builders.h"
#include "engine/draw/ClippingNode.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"

constexpr Point kMenuPlace{640, 730};
constexpr float kRadius = 150;
constexpr float kMoveSeconds = 0.1f, kNextMoveAfter = 0.05f;
constexpr int kOtherMenu = 100;  // of the hub; gives way to the ring

newMainUINode* newMainUINode::getNewMainUINode() {
    return child<newMainUINode>(sceneChild<MainScene>(MainScene::kTag), kTag);
}

void newMainUINode::sta_reflashRedPoint() {
    if (auto* node = getNewMainUINode()) node->refreshRedPoint();
}
void newMainUINode::sta_fold() {
    if (auto* node = getNewMainUINode()) node->open(true);
}

// From straight above the tab to straight below, on the left.
static Point onRing(std::size_t index, std::size_t count) {
    const float angle = std::numbers::pi_v<float> * (0.5f + static_cast<float>(index) / static_cast<float>(count - 1));
    return Point(std::cos(angle), std::sin(angle)) * kRadius;
}

bool newMainUINode::init() {
    const Ui self(this, "ring");
    halfDisc_ = Ui(Sprite::create()).picture("ui/mainUI/mainUI_banyuandi.png").anchor(0, 0.5f).at(0, 5);
    auto* window = ClippingNode::create(halfDisc_);
    window->setAlphaThreshold(0);
    self.add(window, {635, 723}).addSprite("ui/mainUI/mainUI_banyuandiReverse.png", {0, 5}).anchor(1, 0.5f);

    menu_ = addEffectMenu(self, kMenuPlace);
    tab_ = addLockable(menu_, "ui/mainUI/mainUI_leftOutBG.png").z(10).onTap(method(this, &newMainUINode::BtnOpen));
    tab_.at(-tab_.middle().x, 0);
    arrow_ = tab_.addSprite("ui/mainUI/mainUI_arrows.png", tab_.middle()).z(11).tag(10);
    auto button = [this](const char* picture, void (newMainUINode::*tapped)()) -> Ui {
        return addLockable(menu_, picture, tab_.position()).scale(0).onTap(method(this, tapped));
    };
    ring_ = {
        button("ui/mainUI/mainUI_achieveIcon.png", &newMainUINode::BtnArchieve),
        button("ui/mainUI/mainUI_likeIcon.png", &newMainUINode::BtnNPC),
        button("ui/mainUI/mainUI_cpTXTIcon.png", &newMainUINode::BtnLove),
        button("ui/mainUI/mainUI_arenaIcon.png", &newMainUINode::BtnArean),
        button("ui/mainUI/mainUI_skillIcon.png", &newMainUINode::BtnSkill),
        button("ui/mainUI/mainUI_rankIcon.png", &newMainUINode::BtnRankList),
    };
    handbookDot_ = ring_[0].addRedPoint({75, 75});
    tabDot_ = self.addRedPoint(kMenuPlace + Point(-20, 35));
    for (const char* event : {"HANDBOOK_RED_POINT", kPlayerChanged})  // a suit may be complete
        listen(this, event, [this] { refreshRedPoint(); });
    return true;
}

void newMainUINode::onEnter() {
    refreshRedPoint();
    Layer::onEnter();
}

void newMainUINode::refreshRedPoint() {
    bool reward =
        CAchieveProxy::getInstancePtr()->hasRewradAchieve() || CHandBookProxy::getInstancePtr()->hasRewardHandBook();
    handbookDot_.show(reward);
    tabDot_.show(reward);
}

void newMainUINode::open(bool foldOnly) {
    if (foldOnly && !isOpen_) return;
    setIsOpen(!isOpen_);
    menu_.enable(false);
    arrow_.run(act::rotateBy(0.1f, 180));
    halfDisc_.run(act::rotateBy(0.4f, isOpen_ ? -180 : 180));
    if (isOpen_) {
        Ui(getParent()).ifThere(kOtherMenu).hide();
        TalkingDataManager::onMainUIEvent("MainUI_19");
        mainUINodeLayer::sta_fold();
        refreshRedPoint();
    }
    // The button above the tab comes out first and goes in last.
    const std::size_t last = ring_.size() - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const Point place = tab_.position() + (isOpen_ ? onRing(i, ring_.size()) : Point());
        if (Node* button = ring_[i]) button->stopAllActions();
        ring_[i].run(act::sequence(
            {act::delay(kNextMoveAfter * static_cast<float>(isOpen_ ? i : last - i)),
             act::spawn({act::moveTo(kMoveSeconds, place), act::scaleTo(kMoveSeconds, isOpen_ ? 1 : 0)})}));
    }
    stopAllActions();
    runAction(act::sequence({act::delay(kNextMoveAfter * static_cast<float>(last) + kMoveSeconds),
                             act::call(method(this, &newMainUINode::moved))}));
}

void newMainUINode::moved() {
    menu_.enable();
    if (!isOpen_) Ui(getParent()).ifThere(kOtherMenu).show();
}

void newMainUINode::BtnArchieve() {
    open(false);
    CHandBookBackProxy::getInstancePtr()->openPanel(director().getRunningScene());
    TalkingDataManager::onMainUIEvent("MainUI_20");
}

void newMainUINode::BtnNPC() {
    open(false);
    npcs().create_NPC_List_Layer(true);
    TalkingDataManager::onMainUIEvent("MainUI_21");
}

void newMainUINode::BtnLove() {
    open(false);
    bool single = counterValue(counter::kPartner) < 1;
    showScriptView("CPInfo", "window", single ? 4 : 1);
    TalkingDataManager::onMainUIEvent("MainUI_22");
}

void newMainUINode::BtnArean() {
    TalkingDataManager::onArenaEvent("Arena_1");
    open(false);
    server().CS_Arena_Enter();
    TalkingDataManager::onMainUIEvent("MainUI_24");
}

void newMainUINode::BtnSkill() {
    open(false);
    if (auto* cards = EquipSkillLayer::create())
        director().getRunningScene()->addChild(cards, 100, EquipSkillLayer::kTag);
    TalkingDataManager::onMainUIEvent("MainUI_25");
}

void newMainUINode::BtnRankList() {
    open(false);
    if (auto* list = RankingList::create(2)) director().getRunningScene()->addChild(list, 100, RankingList::kTag);
    TalkingDataManager::onMainUIEvent("MainUI_18");
}
