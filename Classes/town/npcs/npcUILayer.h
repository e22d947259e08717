#pragma once

#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

// The controls over a character's room, with the bar of its love.
class npcUILayer : public Layer {
public:
    static constexpr int kTag = 463;

    static npcUILayer* create() { return make<npcUILayer>(); }
    static npcUILayer* createnpcUILayer();  // on the running scene, unless it is there
    static npcUILayer* getnpcUILayer();
    static void destorynpcUILayer() { Ui(getnpcUILayer()).remove(); }

    bool init() override;
    void refreshEXPShow();
    void showSendGiftLayer();

private:
    void addTopBar();
    void addButtons();
    void BtnIcon();
    void BtnReward();
    void BtnBubble();
    void BtnBack();
    void BtnGuangGuang();
    void BtnSendGift();
    void raiseShownLove(float);
    void arrivedAt(Object* furniture);

    int npcId_ = 0, shownLove_ = 0;
    bool rises_ = false;
    Ui loveLabel_, loveBar_;
};
