#pragma once

#include "Classes/room/RoomLinks.h"

class groundItem;
class player_new;

// Moves a character for whom the story has no use. It is that character's child and draws nothing.
class playerAIObject_new : public Node {
public:
    enum Type {
        kCompanion = 0,  // answers what an avatar announces, a second later
        kWalksOnce = 1,
        kWanderer = 2,
    };

    static playerAIObject_new* create(int type) { return make<playerAIObject_new>(type); }
    explicit playerAIObject_new(int type) : AIType(type) {}
    void onEnter() override;

    int getAIType() const { return AIType; }
    void stopAImode();

    // Of several events in a row only the last one is acted on.
    void onListenerFollowLogic(Object* tile);
    void onListenerInteractiveLogic(Object* furniture);
    void onListenerCommonActionLogic(Object* furniture);
    void delayFollowPlayer1(float seconds);
    void delayInteractive(float seconds);
    void delayCommonAction(float seconds);

private:
    void wander(float seconds);
    void react(void (playerAIObject_new::*reaction)(float));
    void walkTo(Point tile, groundItem* item);

    int AIType;
    Weak<player_new> ownerPlayer;
    Point targetTile;
    InRoom<groundItem> targetItem_;
};
