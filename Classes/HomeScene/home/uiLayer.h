#pragma once

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/core/Whereabouts.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

class FurniturePanel;
class commonTopLayer;
class virtualHelloWorld;

// The controls over a home, the player's own or a visited one, and its decorate mode.
class uiLayer : public Layer {
public:
    static constexpr int kTag = kRoomDisplayTag;

    explicit uiLayer(virtualHelloWorld* room);
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // ---- Viewing
    void refreshRoomName();
    void refreshRoomPopularity(bool showMessageBoard);
    void setMessageBoardMenuVisible(bool visible);  // never in another's home
    void addPopularity();                           // gives the visited home a like
    void openGuangGuangLayer();                     // homes to visit
    void openMessageBoard();
    void backToMainScene();
    void popupGiveSomeFurnitureTip();  // furniture to begin with: tells of it, and then…
    static void giveSomeFurniture();
    void wearOutfit();  // in the portrait, as it is saved by now
    void showChatBtn(bool shown) { chatButton_.show(shown); }
    void showChatRedSprite(bool shown) { chatRedPoint_.show(shown); }

    // ---- Decorating
    void runToPlace();  // a couple's home asks the server first
    void beginPlace();
    void refreshExpandButton();            // hides it when the room has its full size
    void recoverFurniturePlace();          // ends the editing of a piece
    void removeAllFurniturePlace();        // asks, and takes all back into the bag
    void ensureRemoveAllFurnitruePlace();  // at once
    void recoverAllFurniturePlace();       // all as it was saved
    void showHomeExpandLayer();
    void runToplay();                  // saves; the mode ends with the reply
    void saveFurnitureSuccess();       // ends the mode, and builds the room anew from the player's state
    void leavePlaceModeWithoutSave();  // asks if anything has changed
    void discardChanges();             // ends the mode, with all as it was saved
    void giveUpHome();                 // the couple has parted: ends the mode, and leaves a bare room

private:
    enum ChildTag {
        kBottomMenu = 1,
        kDecorateMenu = 2,
        kLeftMenu = 4,
        kBackMenu = 5,
        kSettingsMenu = 10,
        kHeadIcon = 101,
        kCoupleButton = 1000,
        kBoardLayout = 2000,
        kCoupleButtons = 9876,
    };
    static constexpr int kBoardFrame = 1, kBoardStrip = 2, kExpandButton = 999;

    Ui ui() { return {this, "uiLayer"}; }
    Ui addMenu(ChildTag tag);
    void addNamePlate();
    void addLeftMenu();
    void addBottomMenu();
    void tellCoupleScripts();
    void followPartner();
    void BtnFittingRoom();
    void BtnHouseKeeper();
    void BtnAddFriend();
    void BtnBackToSelfRoom();
    void openTingYuanLayer();
    void onListenerNormalDailyMission();
    void onListenerCpDailyMission();
    void onListenerMissionLayerClose();
    void refreshDailyRedPoint();
    void refreshTingYuanReadPoint();

    void addDecorateMenu();
    void showControls(bool decorating);
    void removeCharacters();
    void BtnEnsureCleanAllFurniture();
    void BtnCancelCleanAllFurniture();
    void refreshFurnitureItemDetailArray();

    Weak<virtualHelloWorld> room_;
    int owner_ = 0, roomId_ = 0, partner_ = 0;
    bool isGivenUp_ = false;
    Weak<commonTopLayer> topBar_;
    Ui roomNameLabel_, popularityLabel_, chatButton_, chatRedPoint_, gardenRedPoint_, dailyRedPoint_;
    Ui messageBoardButton_, decorationBoard_;
    Weak<FurniturePanel> panel_;
};
