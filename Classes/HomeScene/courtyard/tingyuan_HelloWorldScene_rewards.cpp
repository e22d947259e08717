// What a harvest or a wish gives: it drops out of the flower in bubbles, which then fly off the screen.
#include <algorithm>

#include "Classes/HomeScene/courtyard/tingyuan_HelloWorldScene.h"
#include "Classes/core/scripts/PublicSendLuaData.h"
#include "Classes/room/furniture/groundItem.h"
#include "Classes/room/people/RewardBubbles.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/ui/Ui.h"
#include "Classes/ui/items/commonSettleLayer.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Menu.h"

namespace {

constexpr int kMenuTag = 9997, kMenuZ = 100;
constexpr int kWaitingTag = 1, kFlightTag = 100;  // of actions
constexpr std::size_t kMostBubbles = 30;
constexpr float kLyingSeconds = 4, kFlightSeconds = 0.4f, kSummarySeconds = 1;

void runTagged(Node* node, int tag, Action* action) {
    action->setTag(tag);
    node->runAction(action);
}

}  // namespace

void tingyuan_HelloWorldScene::showReward(int pot, const std::vector<int>& itemIds, const std::vector<int>& counts,
                                          bool withSummary) {
    if (auto* scene = get_TingYuan_HelloWorldScene()) scene->showRewardAnimation(pot, itemIds, counts, withSummary);
}

void tingyuan_HelloWorldScene::showReward_strMyToolItem(int pot, const std::vector<strMyToolItem>& items,
                                                        bool withSummary) {
    std::vector<int> itemIds, counts;
    for (const strMyToolItem& item : items) {
        itemIds.push_back(item.itemId);
        counts.push_back(item.count);
    }
    showReward(pot, itemIds, counts, withSummary);
}

Node* tingyuan_HelloWorldScene::getRewardMenu() const { return child(getDropItemLayer(), kMenuTag); }

void tingyuan_HelloWorldScene::showRewardAnimation(int pot, std::vector<int> itemIds, std::vector<int> counts,
                                                   bool withSummary) {
    if (getPlayer1()) getPlayer1()->playAnimationGaoXing();
    groundItem* flower = getFlowerWithPot(pot);
    if (flower) flower->removeButton();
    showRandomGroundItemButton();
    counts.resize(itemIds.size());

    if (!getRewardMenu()) Ui(getDropItemLayer()).addMenu().z(kMenuZ).tag(kMenuTag);
    Node* menu = getRewardMenu();
    const groundItem* source = getFlowerOrDesk(pot);
    const Size size = source && source->getPicture() ? source->getPicture()->getContentSize() : Size();
    const Point start = source ? source->getPosition() + Point(0, size.height / 2) : Point();
    RewardBubbles::Ground ground({-size.width / 4, -size.height / 2, size.width / 2, size.height / 4});
    for (std::size_t i = 0; i < std::min(itemIds.size(), kMostBubbles); ++i) {
        Node* bubble =
            RewardBubbles::create(itemIds[i], counts[i], method(this, &tingyuan_HelloWorldScene::BtnRewardItem));
        if (!bubble) continue;
        const Point way = ground.pickLanding();
        logLine("showRewardAnimation:max_offsetX = %f, max_offsetY = %f", way.x, way.y);
        Ui(menu).add(bubble, start).z(1).tag(itemIds[i]).run(RewardBubbles::bouncing(start, way));
    }

    menu->stopActionByTag(kWaitingTag);
    runTagged(menu, kWaitingTag, act::after(kLyingSeconds, [this] { removeRewardItem(); }));
    if (!withSummary) return;
    // Another harvest's may still be waiting.
    itemIds.insert(itemIds.begin(), getItemIdVec().begin(), getItemIdVec().end());
    counts.insert(counts.begin(), getItemCountVec().begin(), getItemCountVec().end());
    setItemIdVec(itemIds);
    setItemCountVec(counts);
    scheduleOnce(method(this, &tingyuan_HelloWorldScene::showRewardLayer), kSummarySeconds);
}

void tingyuan_HelloWorldScene::BtnRewardItem(Node* bubble) {
    if (bubble && !bubble->getActionByTag(kFlightTag)) RewardRemoveAction(bubble);
}

void tingyuan_HelloWorldScene::removeRewardItem() {
    Node* menu = getRewardMenu();
    if (!menu) return;
    menu->stopActionByTag(kWaitingTag);
    const auto bubbles = childrenOf<MenuItem>(menu);
    for (auto bubble = bubbles.rbegin(); bubble != bubbles.rend(); ++bubble) RewardRemoveAction(*bubble);
}

// It flies over the screen, not over the garden, which may be dragged meanwhile.
void tingyuan_HelloWorldScene::RewardRemoveAction(Node* bubble) {
    if (!bubble) return;
    writeLog("tingyuan_HelloWorldScene::RewardRemoveAction");
    const KeepAlive alive(bubble);
    bubble->stopAllActions();
    const Point start = toWorld(bubble->getPosition());
    logLine("x = %f, y = %f", start.x, start.y);
    bubble->removeFromParent(false);
    PublicSendLuaData::getInstance()->callLuaFuncPar("Global_tingyuan_uiLayer_addItemToUI",
                                                     {dynamic_cast<MenuItem*>(bubble)});
    if (!bubble->getParent()) Ui(director().getRunningScene()).add(bubble).z(kMenuZ);
    bubble->setPosition(start);

    const Size screen = director().getVisibleSize();
    Action* flight = act::spawn({act::moveTo(kFlightSeconds, {screen.width, screen.height + screenOffset()}),
                                 act::scaleTo(kFlightSeconds, 0.6f * bubble->getScale())});
    runTagged(bubble, kFlightTag, act::sequence({flight, act::removeSelf()}));
}

void tingyuan_HelloWorldScene::showRewardLayer(float) {
    commonSettleLayer::show(getItemIdVec(), getItemCountVec());
    setItemIdVec({});
    setItemCountVec({});
}

void tingyuan_HelloWorldScene::stopAllRewardItemActions() {
    Node* menu = getRewardMenu();
    if (!menu) return;
    for (const auto& bubble : childrenOf<MenuItem>(menu)) bubble->stopAllActions();
    menu->stopActionByTag(kWaitingTag);
}
