#include "Classes/room/people/CompanionAI.h"

#include "Classes/core/Events.h"
#include "Classes/core/util/Random.h"
#include "Classes/core/util/Text.h"
#include "Classes/room/FloorMap.h"
#include "Classes/room/people/virtualPlayer.h"
#include "Classes/room/virtualHelloWorld.h"

void CompanionAI::onEnter() {
    TintedNode::onEnter();
    m_npc = dynamic_cast<virtualPlayer*>(getParent());
}

void CompanionAI::listenToPlayer() {
    listen(this, virtualPlayer::kWalksTo, method(this, &CompanionAI::onListenerFollowLogic));
    listen(this, virtualPlayer::kUsesFurniture, method(this, &CompanionAI::onListenerInteractiveLogic));
    listen(this, virtualPlayer::kPassesTime, method(this, &CompanionAI::onListenerCommonActionLogic));
}

void CompanionAI::react(Reaction reaction, float seconds) {
    unscheduleAll();
    scheduleOnce(method(this, reaction), seconds);
}

void CompanionAI::onListenerFollowLogic(Object* tile) {
    const auto* text = dynamic_cast<String*>(tile);
    const auto numbers = split(text ? text->value : "", ",");
    if (numbers.size() < 2) return;
    m_targetTile = {std::strtof(numbers[0].c_str(), nullptr), std::strtof(numbers[1].c_str(), nullptr)};
    react(&CompanionAI::delayFollowPlayer1);
}

void CompanionAI::onListenerInteractiveLogic(Object* furniture) {
    auto* item = dynamic_cast<groundItem*>(furniture);
    if (!item) return;
    m_targetTile = item->getTiledPoint();
    m_targetItem = item;
    react(&CompanionAI::delayInteractive);
}

void CompanionAI::onListenerCommonActionLogic(Object* furniture) {
    m_masterItem = dynamic_cast<groundItem*>(furniture);
    if (furniture || m_npc->isIdle()) react(&CompanionAI::delayCommonAction);
}

std::optional<Point> CompanionAI::tileNearTarget(const virtualHelloWorld* room) const {
    if (!room || !room->getPlayer1()) return std::nullopt;
    std::vector<Point> tiles = AvatarRules::ringAround(m_targetTile);
    const FloorMap floor(*room);
    std::erase_if(tiles, [&](Point tile) { return !floor.isWalkable(tile); });
    return tiles.empty() ? std::nullopt : std::optional(anyOf(tiles));
}
