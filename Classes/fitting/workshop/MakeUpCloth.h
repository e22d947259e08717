#pragma once

#include <vector>

#include "Classes/fitting/workshop/WorkshopRules.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The clothes workshop: makes, advances, dyes and takes apart. It asks the server, and follows the bag.
class MakeUpCloth : public Popup<MakeUpCloth> {
public:
    static constexpr int kTag = 122;
    static constexpr Place kPlace{
        .tag = kTag, .z = 300, .dim = 0, .coversFigure = true, .stacks = true, .freesPictures = true, .priority = -900};
    static constexpr int kScrapItem = 300'004;  // what decomposing brings

    static MakeUpCloth* createMakeUpCloth() { return open(); }  // a new one shows the dyes
    static MakeUpCloth* getMakeUpCloth() { return find(); }
    static void destoryMakeUpCloth() { closeIfOpen(); }
    static void ceateLayerWithIdAndType(int itemId, int type);
    // For the novice guide.
    static MakeUpCloth* selectTargetClothesForColor(Object* = nullptr) { return find(); }
    static MakeUpCloth* selectTargetClothesForMake(Object* = nullptr) { return find(); }
    static MakeUpCloth* sureToClickBtnColor(Object* = nullptr) { return find(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;

    // On the tab, with the cloth that is to come out chosen.
    void initLayerWithIdAndType(int itemId, int type);
    void initMakeUpLayerWithClothId(int clothId);
    void initAdvanceLayerWithClothId(int clothId);
    void initChangeColorWithClothId(int colorClothId);
    void initResolveLayer() { ChangeFunctionState(MAKEUP_TYPE_RESOLVE); }
    void ChangeFunctionState(int type);
    void BtnResolve();

    void produceSucceed(const std::vector<strMyToolItem>& results, MAKEUP_TYPE type);
    void sendChangeColor();
    // While the undyed cloth is still in the bag: if its only copy is worn, its wearer puts the new colour on.
    static void judgeDressUpClothAfterChangeColor(int colorClothId);
    static bool needDressUp(int colorClothId);

private:
    // There are two, so that one can slide in while the other leaves.
    struct WorkPanel {
        Ui root;
        List<ItemCount> costs;
    };
    static void report(const std::string& step);

    void buildLists();
    void follow();
    void fillGroup(Ui cell, int group);
    void fillCloth(Ui cell, int clothId);
    void addOverlay(const Ui& cloth, int clothId);
    int getClothSubType();
    void chooseClothSubType(int group);
    void selectFirstWitBaseNode();
    void BtnSelectCloth(int clothId) { selectCloth(clothId); }
    void selectCloth(int clothId);
    void BtnBack();
    void BtnLeft() { MoveFuncitonState(getLeftMakeUpType(tab_)); }
    void BtnRight() { MoveFuncitonState(getRightMakeUpType(tab_)); }
    void MoveFuncitonState(int type);

    void buildPanel(WorkPanel& panel, const Ui& root);
    void fillCost(Ui cell, const ItemCount& cost);
    void refreshPanel();
    void initMainClothInfoWithId(int clothId);
    void showCosts(std::vector<ItemCount> costs, int gold);
    void refreshMakeUpLayer();
    void refreshAdvanceLayer();
    void refreshColorChangeLayer();
    void refreshResolveLayer();
    void offerBlueprint();
    void BtnBeginOperator();
    void BtnBeginMakeUp();
    void BtnBeginAdvance();
    void BtnBeginChangeColor();
    void BtnBeginResource();
    void BtnSelectColor();
    void takeColor(Object* colorId);
    void setResolvesItem(int clothId);
    void takeCount(Object* cell);
    void refreshResolvesVec(bool force);

    std::vector<int> lists_[std::size(kWorkshopGroups)];  // item ids that the tab offers
    int tab_ = MAKEUP_TYPE_COLOR, previousTab_ = MAKEUP_TYPE_NONE, group_ = 0;
    int chosen_[MAKEUP_TYPE_NONE] = {};  // the cloth to make, the one to get by advancing, the one to dye
    int color_ = 0;
    std::vector<ItemCount> scrapped_;  // to be taken apart, in the order of picking
    std::vector<ItemCount> sent_;      // of those, with the request under way
    bool fillsCost_ = false;           // a cell's chooser reports while it is set up, too

    Ui root_;
    WorkPanel panel_, sparePanel_;
    List<int> groups_, clothes_;
};
