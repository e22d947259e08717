#pragma once

#include <vector>

#include "Classes/room/virtualHelloWorld.h"

class AreanPlayer;

// The room in which opponents wait, taunt the player, and take the outcome of a duel.
class AreanHelloWorld : public virtualHelloWorld {
    PROPERTY(int, TalkIndex)  // the last taunt, and who said it
    PROPERTY(int, TalkPlayerId)

public:
    static AreanHelloWorld* create() { return make<AreanHelloWorld>(); }
    static AreanHelloWorld* getAreanHelloWorld();  // the open one, or null

    bool init() override;
    void onEnter() override;
    void onExit() override;
    virtualPlayer* onlyCreatePlayer() override;
    void createSelf() override;

    void ChallengeCallBack();                                                        // plays the last duel's outcome
    void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);  // shown over the player's head
    void randomPlayerAndTalk();                                                      // and again after a while

private:
    AreanPlayer* opponent();  // of the last duel; null when not here
    void cameraOnPlayer(virtualPlayer* avatar);
    void stopCameRaonPlayer();
    void playAnimationAfterSuccess();
    void playAnimationAfterDefault();
    void shibaiCallBack(Object* userId);
    void addNewEmeny(int loser);
    void recordPlayerPos();
};
