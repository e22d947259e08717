#include "Classes/avatar/room/playerAIObject.h"

#include "Classes/avatar/room/virtualPlayer.h"
#include "Classes/core/GameEventListener.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Random.h"
#include "Classes/core/util/Text.h"
#include "Classes/room/FloorMap.h"
#include "Classes/room/virtualHelloWorld.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"

namespace {

constexpr float kReactionTime = 1, kRetryTime = 0.5f, kWanderInterval = 5;
constexpr int kDances = 4;

}  // namespace

void playerAIObject::onEnter() {
    TintedNode::onEnter();
    m_npc = dynamic_cast<virtualPlayer*>(getParent());
    const Node* layer = m_npc ? m_npc->getParent() : nullptr;
    m_room = layer ? dynamic_cast<virtualHelloWorld*>(layer->getParent()) : nullptr;
    restartAI();
}

void playerAIObject::restartAI() {
    if (!m_npc || std::exchange(m_running, true)) return;
    if (m_aiType == kWanderer) schedule(method(this, &playerAIObject::updateAI1), kWanderInterval);
    if (m_aiType != kCompanion) return;
    listen(this, virtualPlayer::kWalksTo, method(this, &playerAIObject::onListenerFollowLogic));
    listen(this, virtualPlayer::kUsesFurniture, method(this, &playerAIObject::onListenerInteractiveLogic));
    listen(this, virtualPlayer::kPassesTime, method(this, &playerAIObject::onListenerCommonActionLogic));
}

void playerAIObject::pauseAI() {
    if (!std::exchange(m_running, false)) return;
    if (m_aiType == kCompanion) return GameEventListener::getInstance()->removeObjectAllEventListener(this);
    unscheduleAll();
    stopAllActions();
    if (!m_npc) return;
    m_npc->stopAllActions();
    m_npc->playAnimationHuXi();
}

// ---- The companion

void playerAIObject::react(Reaction reaction) {
    unscheduleAll();
    scheduleOnce(method(this, reaction), kReactionTime);
}

bool playerAIObject::isBusy() const {
    return m_npc->isPlaying(movement::kHighFive) || m_npc->isPlaying(movement::kHappy);
}

bool playerAIObject::putOffWhileBusy(Reaction reaction) {
    if (!isBusy()) return false;
    unscheduleAll();
    scheduleOnce(method(this, reaction), kRetryTime);
    return true;
}

void playerAIObject::onListenerFollowLogic(Object* tile) {
    const auto* text = dynamic_cast<String*>(tile);
    const auto numbers = split(text ? text->value : "", ",");
    if (numbers.size() < 2) return;
    m_targetTile = {std::strtof(numbers[0].c_str(), nullptr), std::strtof(numbers[1].c_str(), nullptr)};
    react(&playerAIObject::delayFollowPlayer1);
}

void playerAIObject::delayFollowPlayer1(float /*seconds*/) {
    if (putOffWhileBusy(&playerAIObject::delayFollowPlayer1) || !m_room || !m_room->getPlayer1()) return;
    std::vector<Point> tiles = AvatarRules::ringAround(m_targetTile);
    const FloorMap floor(*m_room);
    std::erase_if(tiles, [&](Point tile) { return !floor.isWalkable(tile); });
    if (!tiles.empty()) walkTo(tiles[get_random_num(0, static_cast<int>(tiles.size()))]);
}

void playerAIObject::onListenerInteractiveLogic(Object* furniture) {
    auto* item = dynamic_cast<groundItem*>(furniture);
    if (!item) return;
    m_targetTile = item->getTiledPoint();
    m_targetItem = item;
    react(&playerAIObject::delayInteractive);
}

void playerAIObject::delayInteractive(float /*seconds*/) {
    if (putOffWhileBusy(&playerAIObject::delayInteractive)) return;
    groundItem* item = m_targetItem;
    const RoomUser* user = MyTools::GetInstance()->findRoomUser(m_npc->getUserID());
    if (item && user && user->furnitureUid != item->getUniqueID()) m_npc->freeFurnitureClaim();
    m_npc->netCallbackPlayerLogic(m_targetTile, item, false);
}

void playerAIObject::onListenerCommonActionLogic(Object* furniture) {
    m_masterItem = dynamic_cast<groundItem*>(furniture);
    if (furniture || m_npc->isIdle()) react(&playerAIObject::delayCommonAction);
}

void playerAIObject::delayCommonAction(float /*seconds*/) {
    if (putOffWhileBusy(&playerAIObject::delayCommonAction)) return;
    m_npc->stopAllActions();
    m_npc->snapUnlessWalking();
    auto accompany = [&](int number, const char* what) {
        logLine("主npc播放通用动作%d(配合主角%s)", number, what);
        dance(number);
    };
    const groundItem* item = m_masterItem;
    if (!item) return accompany(4, "待机");
    switch (item->getInteractionType()) {
        case groundItem::kSit: return accompany(1, "坐下");
        case groundItem::kSleep: return accompany(2, "睡觉");
        case groundItem::kBathe: return accompany(3, "洗澡");
    }
}

// ---- The wanderer

void playerAIObject::updateAI1(float /*seconds*/) {
    if (isBusy() || m_npc->isPlaying(movement::kVictory)) return;
    const int chance = get_random_num(0, 100);
    if (chance < 50) {
        if (const auto tile = FloorMap::anyTile()) walkTo(*tile);
    } else if (chance < 80) {
        m_npc->snapUnlessWalking();
        m_npc->stopAllActions();
        dance(get_random_num(0, kDances) + 1);
    }
}

void playerAIObject::walkTo(Point tile) {
    m_npc->freeFurnitureClaim();
    m_npc->netCallbackPlayerLogic(tile, nullptr, true);
}

void playerAIObject::dance(int number) {
    m_npc->runAction(act::call([avatar = m_npc.get(), number] {
        avatar->refreshZOrder();
        avatar->playAnimationHuXi();
        avatar->stopWalkEffect();
        switch (number) {
            case 1: return avatar->playAnimationCommonAction1();
            case 2: return avatar->playAnimationCommonAction2();
            case 3: return avatar->playAnimationCommonAction3();
            case 4: return avatar->playAnimationCommonAction4();
        }
    }));
}
