#pragma once

#include <map>
#include <vector>

#include "Classes/room/virtualHelloWorld.h"

class strMyToolItem;

// The courtyard: a room without walls on a picture of a garden. Its pots and flowers are furniture, which the scripts
// list; TingYuanManager says what state each is in.
class tingyuan_HelloWorldScene : public virtualHelloWorld {
    PROPERTY(int, ButtonOperatorType)          // the door that the avatar was last sent to, from 1; 0 none
    LINK_PROPERTY(Weak, Layer, DropItemLayer)  // of the rewards
    PROPERTY(std::vector<int>, ItemIdVec)      // of harvests, until their summary is shown
    PROPERTY(std::vector<int>, ItemCountVec)
    PROPERTY(std::vector<Point>, EndPosVec)  // the tiles before the doors

public:
    static tingyuan_HelloWorldScene* create() { return make<tingyuan_HelloWorldScene>(); }
    static tingyuan_HelloWorldScene* get_TingYuan_HelloWorldScene();  // null when none is running
    // The player is on the way from a home.
    static bool isRoom_Enter_TingYuan() { return Room_Enter_TingYuan; }
    static void setRoom_Enter_TingYuan(bool fromHome) { Room_Enter_TingYuan = fromHome; }

    tingyuan_HelloWorldScene();
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void refreshRoom() override;
    void changeBGImg();

    // ---- Doors. Only the first leads anywhere.
    void BtnEnterRoom(Node* sender);
    void BtnEnterRoom_2();
    void BtnEnterRoom_3();
    void PlayerWalkEndCallBack(Object* reached);
    void enterRoom();

    // ---- Pots and flowers
    static bool isField(int uniqueId) { return isShieldField(uniqueId) || isFlowerField(uniqueId); }
    static bool isShieldField(int uniqueId);  // a pot
    static bool isFlowerField(int uniqueId);
    groundItem* getDeskByPot(int pot) const;  // null while a flower stands for it
    groundItem* getFlowerWithPot(int pot) const;
    groundItem* getFlowerOrDesk(int pot) const;

    void refreshFlowerShow();
    void refreshFlower(furnitureItemDetail* record);
    void refreshGroundItemsLayer();
    void moveDeskToFrontInArray();
    void openOrStop_update_flower();
    void update_flower(float seconds);

    void touchFieldCallBack(int uniqueId);
    void OpenFieldCallBack();
    void CancelOpenField();

    // ---- Bubbles that invite a visitor to wish
    void showRandomGroundItemButton() override;
    bool canShowItemButton(int uniqueId) const;
    bool isWishing(int uniqueId) const;
    static bool getRandom();
    void cleanAndShowItemButton();  // takes all away first

    // ---- Rewards that drop out of a flower
    static void showReward(int pot, const std::vector<int>& itemIds, const std::vector<int>& counts, bool withSummary);
    static void showReward_strMyToolItem(int pot, const std::vector<strMyToolItem>& items, bool withSummary);
    void showRewardAnimation(int pot, std::vector<int> itemIds, std::vector<int> counts, bool withSummary);
    void BtnRewardItem(Node* bubble);
    void removeRewardItem();  // all fly off
    void RewardRemoveAction(Node* bubble);
    void showRewardLayer(float seconds);
    void stopAllRewardItemActions();

private:
    void addDoors();
    bool walkToDoor(int door);
    void addOpenPotPictures();
    void markItem(const groundItem& item);
    void offerToOpen(int pot);
    void wish(int pot, int seed);
    int countWishBubbles();
    void addWishBubble();
    std::vector<Ref<groundItem>> furniture() const;  // not what stands on a desk
    Node* getRewardMenu() const;

    inline static bool Room_Enter_TingYuan = false;
};
