#pragma once

#include <optional>

#include "Classes/room/RoomLinks.h"

class groundItem;
class virtualHelloWorld;
class virtualPlayer;

// What the drivers of avatars in rooms and in the story share: a driver is its avatar's child and draws nothing, and
// that of a companion answers, a second later, what the player's avatar announces.
class CompanionAI : public TintedNode {
public:
    void onEnter() override;

    // Of several events in a row only the last one is acted on.
    void onListenerFollowLogic(Object* tile);
    void onListenerInteractiveLogic(Object* furniture);
    void onListenerCommonActionLogic(Object* furniture);  // null: the player idles
    virtual void delayFollowPlayer1(float seconds) = 0;
    virtual void delayInteractive(float seconds) = 0;
    virtual void delayCommonAction(float seconds) = 0;

protected:
    using Reaction = void (CompanionAI::*)(float);
    static constexpr float kWanderInterval = 5;

    void listenToPlayer();
    void react(Reaction reaction, float seconds = 1);
    std::optional<Point> tileNearTarget(const virtualHelloWorld* room) const;  // any that can be walked on

    Weak<virtualPlayer> m_npc;
    Point m_targetTile;
    InRoom<groundItem> m_targetItem, m_masterItem;
};
