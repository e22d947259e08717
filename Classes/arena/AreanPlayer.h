#pragma once

#include "Classes/room/people/playerAIObject.h"
#include "Classes/room/people/virtualPlayer.h"

// The avatar of the arena's room. An opponent strolls about, and offers two ways to a duel when tapped.
class AreanPlayer : public virtualPlayer {
    LINK_PROPERTY(Weak, Node, ChallengeMenu)
    LINK_PROPERTY(Weak, Node, BtnChallenge)
    LINK_PROPERTY(Weak, Node, BtnFastChallenge)
    LINK_PROPERTY(Weak, playerAIObject, AIObject)

public:
    static AreanPlayer* create(const std::string& fileName);
    void onEnter() override;
    bool touchPlayer(virtualPlayer* other) override;

    void removeAI();
    void stopAI();
    void startAI();

    virtual void showChallengeButton();  // or hides them again
    bool isShowChallengeButton() const { return getChallengeMenu() && getChallengeMenu()->isVisible(); }
    void addAction();  // the buttons spring out and bob
    void removeAction() {}
    void selectOtherPlayerCallBack(Object* userId);
    void BtnChallenge(Object* sender = nullptr);      // to the fitting room
    void BtnFastChallenge(Object* sender = nullptr);  // at once, in the best outfit so far

    bool canPlayerShowDialog() const;
    void shengliCallBack(Armature*, int /*event*/, const std::string& /*name*/) {}
    void shibaiCallBack(Armature* armature, int event, const std::string& name);

private:
    void addChallengeMenu();
    bool mayBeChallenged();  // else tells why not
};
