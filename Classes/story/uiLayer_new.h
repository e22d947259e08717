#pragma once

#include "Classes/room/RoomLinks.h"
#include "Classes/ui/Ui.h"
#include "Classes/ui/nodes/CPopUIManager.h"

class HelloWorld_new;
class baseGroundItem;

// The controls over the story's world. It learns the task as it enters; after a story a fresh one takes its place.
class uiLayer_new : public Layer, public NoPopup {
public:
    enum Tag { kButtonsTag = 3, kFrameTag = 2003, kRewardMenuTag = 5556, kSuitButtonTag = 333333 };

    static uiLayer_new* create() { return make<uiLayer_new>(); }
    static uiLayer_new* running();  // null in any other scene
    bool init() override;
    void onEnter() override;
    void onExit() override;

    HelloWorld_new* getTheGame() const { return TheGame; }
    Rect collideRect() const;  // what counts as on the screen
    bool isplayerInScreen() const;

    // ---- The task
    void getNewMissionNPC();
    void forgetTarget() { target_ = nullptr; }
    void setTargetBtn(float seconds);  // places or hides the button that leads to the task
    void refreshRoomName();
    void makeWayForStory();  // hides the controls, and closes the mission list and an older story
    void showButtonsAfterStory();

    void refreshTaoZhuangShow();  // how much the player has of the chapter's suit
    void showUnReceivedRewardFlag(Object* sender = nullptr);
    void showChatRedSprite(bool shown) { chatRedPoint.show(shown); }

    // ---- Buttons
    static void backToMainScene();
    void BtnMission();  // sends the avatar to the task's target
    void BtnMap();
    void BtnSelectWorld();
    void BtnChat();
    void BtnTaoZhuang();
    void btnGetSReward();

private:
    Ui ui() { return {this, "story display"}; }
    void addTitles();
    void addButtons();
    void addSuitButton();
    void addRewardButton();
    baseGroundItem* findTarget();

    int taskNpcId = 0;
    Weak<HelloWorld_new> TheGame;
    InRoom<baseGroundItem> target_;  // a character, a piece of furniture or a rug
    Ui topBar, taskTitleBg, taskTitleLabel;
    Ui backButton, mapButton, missionButton, targetButton, worldButton, rewardButton, chatButton;
    Ui rewardIcon, rewardRedPoint, chatRedPoint;
};
