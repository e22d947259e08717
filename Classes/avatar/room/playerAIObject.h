#pragma once

#include "Classes/room/RoomLinks.h"

class groundItem;
class virtualHelloWorld;
class virtualPlayer;

// Moves an avatar that nobody else moves. It is that avatar's child and draws nothing.
class playerAIObject : public TintedNode {
public:
    enum Type {
        kInert = -1,
        kCompanion = 0,  // follows the player and joins in, a second later
        kWanderer = 1,   // walks, dances or rests, as chance has it
    };

    static playerAIObject* create(int type) { return make<playerAIObject>(type); }
    explicit playerAIObject(int type) : m_aiType(type) {}
    void onEnter() override;

    virtual int getAIType() const { return m_aiType; }
    void restartAI();
    void pauseAI();

    // Of several events in a row only the last one is acted on.
    void onListenerFollowLogic(Object* tile);
    void onListenerInteractiveLogic(Object* furniture);
    void onListenerCommonActionLogic(Object* furniture);  // null: the player idles
    void delayFollowPlayer1(float seconds);
    void delayInteractive(float seconds);
    void delayCommonAction(float seconds);

    void updateAI1(float seconds);

private:
    using Reaction = void (playerAIObject::*)(float);

    void react(Reaction reaction);
    bool putOffWhileBusy(Reaction reaction);
    bool isBusy() const;
    void walkTo(Point tile);
    void dance(int number);  // 1 to 4

    Weak<virtualPlayer> m_npc;
    Weak<virtualHelloWorld> m_room;
    Point m_targetTile;
    InRoom<groundItem> m_targetItem, m_masterItem;
    bool m_running = false;
    int m_aiType;
};
