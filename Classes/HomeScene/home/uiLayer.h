#pragma once

#include "Classes/HomeScene/home/HomeRules.h"
#include "Classes/ui/List.h"
#include "engine/scene/Layer.h"

class Label;
class commonTopLayer;
class virtualFurniture;
class virtualHelloWorld;

// The controls over a home, the player's own or a visited one, and its decorate mode.
class uiLayer : public Layer {
public:
    static constexpr int kTag = 103;

    static uiLayer* create() { return make<uiLayer>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void setRoomScene(virtualHelloWorld* room);

    // ---- Viewing
    void refreshRoomName();
    void refreshRoomPopularity(bool showMessageBoard);
    void setMessageBoardMenuVisible(bool visible);  // never in another's home
    void addPopularity(Object* sender);             // gives the visited home a like
    void openGuangGuangLayer(Object* sender);       // homes to visit
    void openMessageBoard();
    void backToMainScene(Object* sender);

    // ---- Decorating
    void refreshExpandButton();  // hides it when the room has its full size
    void runToPlace();           // a couple's home asks the server first
    void beginPlace();
    void runToplay();                 // saves; the mode ends with the reply
    void saveFurnitureSuccess();      // ends the mode, and builds the room anew from the player's state
    void recoverFurniturePlace();     // ends the editing of a piece
    void recoverAllFurniturePlace();  // all as it was saved
    void leavePlaceModeWithoutSave();
    void discardChanges();
    int judgeCreateSelectFurnitureTable();  // a piece is confirmed: the panel that it came from returns

    // ---- The furniture panel
    void openSelectFurnitureTable();  // or closes it
    void choostItemTypeByIndex(int tab);

    // ---- For a display in the town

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
    void showControls(bool decorating);
    void removeCharacters();
    void removeAllFurniturePlace();
    void BtnEnsureCleanAllFurniture();
    void BtnCancelCleanAllFurniture();
    void ensureRemoveAllFurnitruePlace();
    void popupShopLayer();
    void showHomeExpandLayer();
    void refreshFurnitureItemDetailArray();

    void createSelectFurnitureTable();
    void openFurniturePanelAnimation();
    void closeFurniturePanelAnimation();
    void removeTablePart();
    void closePanel();  // for good: it doesn't return with the next confirmed piece
    void chooseItemType(int tab);
    void addSubTypeTable();
    void refreshFTable(int subTypeIndex);
    void refreshFTableByIndex(int subType);
    std::vector<home::Stock> furnitureFilter() const;
    void reloadFurnitureTable();
    void fillFurnitureCell(Ui row, const home::Stock& stock);
    bool isInUse(const furnitureItemDetail& record) const;
    void takeFromPanel(const home::Stock& stock, int index);
    void putIntoRoom(furnitureItemDetail* record);

    virtualHelloWorld* roomScene() const;

    Weak<Node> room_;
    int owner_ = 0, roomId_ = 0;
    Weak<commonTopLayer> topBar_;
    Ui roomNameLabel_, popularityLabel_, chatButton_, chatRedPoint_, gardenRedPoint_, dailyRedPoint_;
    Ui messageBoardButton_, decorateButton_, decorationBoard_;

    Ui panelNode_, tabMenu_;  // empty while the panel is closed
    List<home::Stock> furnitureTable_;
    List<int> subTypeTable_;
    int mainTab_ = 0, selectedSubTypeIndex_ = 0, shownSubType_ = 0;
    bool panelRebuildPending_ = false;
    int savedCellIndex_ = 0;
};
