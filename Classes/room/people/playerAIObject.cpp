#include "Classes/room/people/playerAIObject.h"

#include "Classes/core/GameEventListener.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Random.h"
#include "Classes/room/FloorMap.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"
#include "engine/base/Format.h"
#include "engine/scene/Action.h"

namespace {

constexpr float kRetryTime = 0.5f;
constexpr int kDances = 4;

}  // namespace

void playerAIObject::onEnter() {
    CompanionAI::onEnter();
    const Node* layer = m_npc ? m_npc->getParent() : nullptr;
    m_room = layer ? dynamic_cast<virtualHelloWorld*>(layer->getParent()) : nullptr;
    restartAI();
}

void playerAIObject::restartAI() {
    if (!m_npc || std::exchange(m_running, true)) return;
    if (m_aiType == kWanderer) schedule(method(this, &playerAIObject::updateAI1), kWanderInterval);
    if (m_aiType != kCompanion) return;
    listenToPlayer();
}

void playerAIObject::pauseAI() {
    if (!std::exchange(m_running, false)) return;
    if (m_aiType == kCompanion) return GameEventListener::getInstance()->removeObjectAllEventListener(this);
    unscheduleAll();
    stopAllActions();
    if (m_npc) m_npc->standStill();
}

// ---- The companion

bool playerAIObject::isBusy() const {
    return m_npc->isPlaying(movement::kHighFive) || m_npc->isPlaying(movement::kHappy);
}

bool playerAIObject::putOffWhileBusy(Reaction reaction) {
    if (!isBusy()) return false;
    react(reaction, kRetryTime);
    return true;
}

void playerAIObject::delayFollowPlayer1(float /*seconds*/) {
    if (putOffWhileBusy(&CompanionAI::delayFollowPlayer1)) return;
    if (const auto tile = tileNearTarget(m_room)) walkTo(*tile);
}

void playerAIObject::delayInteractive(float /*seconds*/) {
    if (putOffWhileBusy(&CompanionAI::delayInteractive)) return;
    groundItem* item = m_targetItem;
    const RoomUser* user = me().findRoomUser(m_npc->getUserID());
    if (item && user && user->furnitureUid != item->getUniqueID()) m_npc->freeFurnitureClaim();
    m_npc->netCallbackPlayerLogic(m_targetTile, item, false);
}

void playerAIObject::delayCommonAction(float /*seconds*/) {
    if (putOffWhileBusy(&CompanionAI::delayCommonAction)) return;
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
        default: return m_npc->stayIdle();
    }
}

// ---- The wanderer

void playerAIObject::updateAI1(float /*seconds*/) {
    if (isBusy() || m_npc->isPlaying(movement::kVictory)) return;
    const int chance = get_random_num(0, 100);
    if (chance < 50) {
        if (const auto tile = FloorMap::anyTile()) walkTo(*tile);
    } else if (chance < 80) {
        dance(get_random_num(0, kDances) + 1);
    }
}

void playerAIObject::walkTo(Point tile) {
    m_npc->freeFurnitureClaim();
    m_npc->netCallbackPlayerLogic(tile, nullptr, true);
}

void playerAIObject::dance(int number) {
    m_npc->stayIdle(act::call([avatar = m_npc.get(), number] {
        switch (number) {
            case 1: return avatar->playAnimationCommonAction1();
            case 2: return avatar->playAnimationCommonAction2();
            case 3: return avatar->playAnimationCommonAction3();
            case 4: return avatar->playAnimationCommonAction4();
        }
    }));
}
