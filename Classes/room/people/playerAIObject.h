#pragma once

#include "Classes/room/people/CompanionAI.h"

// Moves an avatar that nobody else moves.
class playerAIObject : public CompanionAI {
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

    void delayFollowPlayer1(float seconds) override;
    void delayInteractive(float seconds) override;
    void delayCommonAction(float seconds) override;

    void updateAI1(float seconds);

private:
    bool putOffWhileBusy(Reaction reaction);
    bool isBusy() const;
    void walkTo(Point tile);
    void dance(int number);  // 1 to 4

    Weak<virtualHelloWorld> m_room;
    bool m_running = false;
    int m_aiType;
};
