#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/shop/draws/Gashapon.h"
#include "Classes/ui/Popup.h"

// The capsule machines' screen: one machine at a time with its prices, its free draws and the figures beside it.
// Gashapon opens it and hands it the prizes.
class ButtleGum : public Popup<ButtleGum> {
public:
    static constexpr Place kPlace{.tag = 275, .z = 100, .coversFigure = true, .stacks = true, .priority = -394};

    bool init() override;
    void setLayerType(int type, int cost);  // the first machine of that _BubbleType and _BubbleCost, if there is one

    void refreshHaveShow();
    void showAction(const std::vector<int>& itemIds, const std::vector<int>& counts);  // reveals prizes
    void freeTimeStart();
    void freeTimeStop();

    void onExit() override;
    void ccTouchEnded(Touch* touch) override;

private:
    // One of the two that take turns in the carousel.
    struct Panel {
        Ui root, picture;
    };

    void BtnBack();
    void BtnLeft() { changeLeft(); }
    void BtnRigh() { changeRight(); }
    void BtnOne();
    void BtnTen();
    void BtnBubbleListLayer();
    void BtnBubbleExchange();
    void beginDraw(int machineId, int analyticsBase);
    void setButtonEnabled(bool enabled);
    void onTalkingData(int base) const;

    void showMachine(const _strGashapon& machine);
    void refreshLayerByType();
    void showChangeButtonImg();
    void onFreeTime();
    void showFree(int draws);  // without any, the price

    // ButtleGum_carousel.cpp
    void initMainNode();
    bool canChangeLeft() const;
    bool canChangeRight() const;
    void changeLeft();
    void changeRight();
    void changeTo(int firstId, int step);
    void hideLeftAndRightBtn();
    void moveMainNode(bool toRight, bool immediate);
    void stopMoveCallBack() { moving = false; }

    // ButtleGum_staging.cpp
    int getGenIdx() const;
    void showSpine(int machineId);
    void playSpineAction(int machineId);
    void ShowItems();

    int bubbleType = BubbleType_Cloth;
    int bubbleCost = BubbleCost_Diamond;
    int currentId = 3;  // of the single draw; the next row is that of ten
    int freeDraws_ = 0;

    Ui rootNode;
    std::array<Panel, 2> panels_;  // the first is in sight, or on its way there
    bool moving = false;
    std::array<Ui, 2> figures_;
    bool revealing_ = false;  // these wait for the animation:
    std::vector<int> pendingIds, pendingCounts;
};
