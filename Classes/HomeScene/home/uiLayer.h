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

    // ---- Decorating
    void beginPlace();
    void refreshExpandButton();   // hides it when the room has its full size
    void saveFurnitureSuccess();  // ends the mode, and builds the room anew from the player's state
    void discardChanges();        // likewise, with all as it was saved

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
    void runToPlace();  // a couple's home asks the server first
    void runToplay();   // saves; the mode ends with the reply
    void leavePlaceModeWithoutSave();
    void showControls(bool decorating);
    void removeCharacters();
    void removeAllFurniturePlace();
    void BtnEnsureCleanAllFurniture();
    void ensureRemoveAllFurnitruePlace();
    void recoverAllFurniturePlace();
    void showHomeExpandLayer();
    void refreshFurnitureItemDetailArray();

    Weak<virtualHelloWorld> room_;
    int owner_ = 0, roomId_ = 0;
    Weak<commonTopLayer> topBar_;
    Ui roomNameLabel_, popularityLabel_, chatButton_, chatRedPoint_, gardenRedPoint_, dailyRedPoint_;
    Ui messageBoardButton_, decorationBoard_;
    Weak<FurniturePanel> panel_;
};
