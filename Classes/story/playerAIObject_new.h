#pragma once

#include "Classes/room/people/CompanionAI.h"

class player_new;

// Moves a character for whom the story has no use.
class playerAIObject_new : public CompanionAI {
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

    void delayFollowPlayer1(float seconds) override;
    void delayInteractive(float seconds) override;
    void delayCommonAction(float seconds) override;

private:
    void wander(float seconds);
    void walkTo(Point tile, groundItem* item);

    int AIType;
    Weak<player_new> ownerPlayer;
    const Point& targetTile = m_targetTile;
};
