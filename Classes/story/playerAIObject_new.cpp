#include "Classes/story/playerAIObject_new.h"

#include "Classes/core/Events.h"
#include "Classes/core/player/MyTools.h"
#include "Classes/core/util/Random.h"
#include "Classes/room/FloorMap.h"
#include "Classes/room/virtualHelloWorld.h"
#include "Classes/story/StoryRules.h"
#include "Classes/story/player_new.h"

constexpr float kWanderInterval = 5, kReactionTime = 1;

void playerAIObject_new::onEnter() {
    Node::onEnter();
    ownerPlayer = dynamic_cast<player_new*>(getParent());
    if (!ownerPlayer) return;
    if (AIType == kWalksOnce || AIType == kWanderer)
        schedule(method(this, &playerAIObject_new::wander), kWanderInterval);
    if (AIType != kCompanion) return;
    listen(this, virtualPlayer::kWalksTo, method(this, &playerAIObject_new::onListenerFollowLogic));
    listen(this, virtualPlayer::kUsesFurniture, method(this, &playerAIObject_new::onListenerInteractiveLogic));
    listen(this, virtualPlayer::kPassesTime, method(this, &playerAIObject_new::onListenerCommonActionLogic));
}

void playerAIObject_new::stopAImode() { unschedule(method(this, &playerAIObject_new::wander)); }

void playerAIObject_new::wander(float) {
    const auto tile = get_random_num(0, 100) < 50 ? FloorMap::anyTile() : std::nullopt;
    if (tile) walkTo(*tile, nullptr);
}

// It keeps its place at the furniture that it heads for.
void playerAIObject_new::walkTo(Point tile, groundItem* item) {
    const RoomUser* user = MyTools::GetInstance()->findRoomUser(ownerPlayer->getUserID());
    if (!item || !user || user->furnitureUid != item->getUniqueID()) ownerPlayer->freeFurnitureClaim();
    const bool goesOn = AIType == kWanderer;
    ownerPlayer->netCallbackPlayerLogic(tile, item, "no", !goesOn, goesOn);
    ownerPlayer->markWalkAsStroll();
}

// ---- The companion

void playerAIObject_new::react(void (playerAIObject_new::*reaction)(float)) {
    unscheduleAll();
    scheduleOnce(method(this, reaction), kReactionTime);
}

void playerAIObject_new::onListenerFollowLogic(Object* tile) {
    const auto* text = dynamic_cast<String*>(tile);
    if (!text) return;
    targetTile = story::parseTile(text->value);
    react(&playerAIObject_new::delayFollowPlayer1);
}

void playerAIObject_new::delayFollowPlayer1(float) {
    const virtualHelloWorld* storyRoom = ownerPlayer->getTheGame();
    if (!storyRoom || !storyRoom->getPlayer1()) return;
    const FloorMap floor(*storyRoom);
    std::vector<Point> ring = AvatarRules::ringAround(targetTile);
    std::erase_if(ring, [&](Point tile) { return !floor.isWalkable(tile); });
    if (!ring.empty()) walkTo(ring[get_random_num(0, static_cast<int>(ring.size()))], nullptr);
}

void playerAIObject_new::onListenerInteractiveLogic(Object* furniture) {
    targetItem_ = dynamic_cast<groundItem*>(furniture);
    if (!targetItem_) return;
    targetTile = targetItem_->getTiledPoint();
    react(&playerAIObject_new::delayInteractive);
}

void playerAIObject_new::delayInteractive(float) { walkTo(targetTile, targetItem_); }

void playerAIObject_new::onListenerCommonActionLogic(Object* furniture) {
    if (furniture || ownerPlayer->isIdle()) react(&playerAIObject_new::delayCommonAction);
}

void playerAIObject_new::delayCommonAction(float) {
    ownerPlayer->stopAllActions();
    ownerPlayer->snapUnlessWalking();
}
