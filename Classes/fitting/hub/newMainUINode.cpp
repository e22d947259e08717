#include "Classes/fitting/hub/newMainUINode.h"

#include <cmath>
#include <numbers>

#include "Classes/arena/EquipSkillLayer.h"
#include "Classes/arena/RankingList.h"
#include "Classes/core/CommonUtils.h"
#include "Classes/core/analytics/TalkingDataManager.h"
#include "Classes/core/nodes/CMenuWithLock.h"
#include "Classes/core/player/commonDataManager.h"
#include "Classes/fitting/hub/MainScene.h"
#include "Classes/fitting/hub/mainUINodeLayer.h"
#include "Classes/net/GameNetDelegate.h"
#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CHandBookBackProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/town/npcs/NPCManager.h"
#include "Classes/ui/widgets/CEffectMenu.h"
#include "engine/draw/ClippingNode.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/script/ScriptEngine.h"

constexpr Point kMenuPlace{640, 730};
constexpr float kRadius = 150;
constexpr int kCouplePartner = 70000025;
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

static Sprite* picture(const char* name, Point anchor = {0.5f, 0.5f}, Point position = {}) {
    auto* sprite = Sprite::create(name);
    if (!sprite) sprite = Sprite::create();
    sprite->setAnchor(anchor);
    sprite->setPosition(position);
    return sprite;
}

static Sprite* redPoint(Point position) {
    auto* dot = picture("ui/commonUI/commonUI_redPoint.png", {0.5f, 0.5f}, position);
    dot->setVisible(false);
    return dot;
}

static CMenuSpriteWithLock* button(const char* name, const Method<Node*>& clicked) {
    auto* item = CMenuSpriteWithLock::create(name, clicked);
    return item ? item : CMenuSpriteWithLock::create(Sprite::create(), nullptr, nullptr, clicked);
}

bool newMainUINode::init() {
    halfDisc_ = picture("ui/mainUI/mainUI_banyuandi.png", {0, 0.5f}, {0, 5});
    auto* view = ClippingNode::create(halfDisc_);
    view->setAlphaThreshold(0);
    view->addChild(picture("ui/mainUI/mainUI_banyuandiReverse.png", {1, 0.5f}, {0, 5}));
    view->setPosition(635, 723);
    addChild(view);

    tab_ = button("ui/mainUI/mainUI_leftOutBG.png", method(this, &newMainUINode::BtnOpen));
    tab_->setPosition(-tab_->getContentSize().width / 2, 0);
    arrow_ = picture("ui/mainUI/mainUI_arrows.png", {0.5f, 0.5f}, tab_->getContentSize().middle());
    tab_->addChild(arrow_, 11, 10);
    ring_ = {
        button("ui/mainUI/mainUI_achieveIcon.png", method(this, &newMainUINode::BtnArchieve)),
        button("ui/mainUI/mainUI_likeIcon.png", method(this, &newMainUINode::BtnNPC)),
        button("ui/mainUI/mainUI_cpTXTIcon.png", method(this, &newMainUINode::BtnLove)),
        button("ui/mainUI/mainUI_arenaIcon.png", method(this, &newMainUINode::BtnArean)),
        button("ui/mainUI/mainUI_skillIcon.png", method(this, &newMainUINode::BtnSkill)),
        button("ui/mainUI/mainUI_rankIcon.png", method(this, &newMainUINode::BtnRankList)),
    };
    handbookDot_ = redPoint({75, 75});
    ring_[0]->addChild(handbookDot_, 1);

    menu_ = CEffectMenu::create();
    menu_->addChild(tab_, 10);
    // From straight above the tab to straight below, on the left.
    float step = std::numbers::pi_v<float> / static_cast<float>(ring_.size() - 1);
    for (std::size_t i = 0; i < ring_.size(); ++i) {
        float angle = std::numbers::pi_v<float> / 2 + static_cast<float>(i) * step;
        places_.push_back(tab_->getPosition() + Point(std::cos(angle), std::sin(angle)) * kRadius);
        ring_[i]->setPosition(tab_->getPosition());
        ring_[i]->setScale(0);
        menu_->addChild(ring_[i]);
    }
    menu_->setPosition(kMenuPlace);
    menu_->setTouchPriority(-138);
    menu_->setCLikAnimationFromFile("dianjiguangxiao.ExportJson", "dianjiguangxiao", {-1, 4});
    addChild(menu_);

    tabDot_ = redPoint(kMenuPlace + Point(-20, 35));
    addChild(tabDot_, 1);
    return true;
}

void newMainUINode::onEnter() {
    refreshRedPoint();
    Layer::onEnter();
}

void newMainUINode::refreshRedPoint() {
    bool reward =
        CAchieveProxy::getInstancePtr()->hasRewradAchieve() || CHandBookProxy::getInstancePtr()->hasRewardHandBook();
    handbookDot_->setVisible(reward);
    tabDot_->setVisible(reward);
}

void newMainUINode::open(bool foldOnly) {
    if (foldOnly && !isOpen_) return;
    setIsOpen(!isOpen_);
    menu_->setEnabled(false);
    arrow_->runAction(act::rotateBy(0.1f, 180));
    halfDisc_->runAction(act::rotateBy(0.4f, isOpen_ ? -180 : 180));
    if (isOpen_) {
        if (getParent()) CommonUtils::setNodeVisible(getParent()->getChildByTag(kOtherMenu), false);
        TalkingDataManager::onMainUIEvent("MainUI_19");
        mainUINodeLayer::sta_fold();
        refreshRedPoint();
    }
    // The button above the tab comes out first and goes in last.
    std::size_t last = isOpen_ ? ring_.size() - 1 : 0;
    for (std::size_t i = 0; i < ring_.size(); ++i) {
        float wait = 0.05f * static_cast<float>(isOpen_ ? i : ring_.size() - 1 - i);
        act::List steps = {act::delay(wait), act::spawn({act::moveTo(0.1f, isOpen_ ? places_[i] : tab_->getPosition()),
                                                         act::scaleTo(0.1f, isOpen_ ? 1 : 0)})};
        if (i == last) steps.push_back(act::call(method(this, &newMainUINode::moved)));
        ring_[i]->stopAllActions();
        ring_[i]->runAction(act::sequence(steps));
    }
}

void newMainUINode::moved() {
    menu_->setEnabled(true);
    if (!isOpen_ && getParent()) CommonUtils::setNodeVisible(getParent()->getChildByTag(kOtherMenu), true);
}

void newMainUINode::BtnArchieve() {
    open(false);
    CHandBookBackProxy::getInstancePtr()->openPanel(director().getRunningScene());
    TalkingDataManager::onMainUIEvent("MainUI_20");
}

void newMainUINode::BtnNPC() {
    open(false);
    NPCManager::getInstance()->create_NPC_List_Layer(true);
    TalkingDataManager::onMainUIEvent("MainUI_21");
}

void newMainUINode::BtnLove() {
    open(false);
    bool single = commonDataManager::getInstance()->getCommonDataValue(kCouplePartner) < 1;
    ScriptEngine::get().runString(format("smgr:showView(\"CPInfo\", \"window\", %d)", single ? 4 : 1));
    TalkingDataManager::onMainUIEvent("MainUI_22");
}

void newMainUINode::BtnArean() {
    TalkingDataManager::onCustomEvent("System_Arena", "Arena_TouchEvent", "Arena_1");
    open(false);
    GameNetDelegate::sharedDelegate()->CS_Arena_Enter();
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
