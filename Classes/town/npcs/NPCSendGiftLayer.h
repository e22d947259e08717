#pragma once

#include <vector>

#include "Classes/town/npcs/VirtualNPCBubbleCCBI.h"

// Gives the current character a present.
class NPCSendGiftLayer : public Popup<NPCSendGiftLayer, VirtualNPCBubbleCCBI> {
public:
    static constexpr Place kPlace{.tag = 464, .z = 200, .priority = -512};

    static NPCSendGiftLayer* createSendGiftLayer() { return open(); }
    static NPCSendGiftLayer* getSendGiftLayer() { return find(); }
    static void destorySendGiftLayer() { closeIfOpen(); }

    bool init() override;
    void refreshShow();
    void resetItemVec();
    void showSelectItem();
    void showLastTime();
    void selectItemWithId(int itemId);
    void showThanksTalk();
    void BtnSend();
    void sendGiftCallBack();

private:
    void followBag();

    int selected_ = 0, lastSent_ = 0;
    bool isChosenAnew_ = false;  // since the last gift was sent
    List<int> gifts_;
    Ui quantity_;
};

// In its place, for a player who has nothing to give.
class NPCNoGiftLayer : public Popup<NPCNoGiftLayer> {
public:
    static constexpr Place kPlace{.tag = 465, .z = 200, .priority = -640};

    static NPCNoGiftLayer* createNPCNoGiftLayer() { return open(); }
    static NPCNoGiftLayer* getNPCNoGiftLayer() { return find(); }
    static void destoryNPCNoGiftLayer() { closeIfOpen(); }

    bool init() override;
    void destoryLayer() { close(); }
    void setLastTimes();
    void Btn_1();
    void Btn_2();

private:
    Ui root_;
};
