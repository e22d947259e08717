#pragma once

#include "Classes/town/npcs/VirtualNPCBubbleCCBI.h"

// A character's capsule machines: their prizes and prices. The scripts do the drawing.
class NPCBubbleLayer : public Popup<NPCBubbleLayer, VirtualNPCBubbleCCBI> {
public:
    static constexpr Place kPlace{.tag = 462, .z = 200, .priority = -512};

    static NPCBubbleLayer* createNPCBubbleLayer() { return open(); }
    static NPCBubbleLayer* getNPCBubbleLayer() { return find(); }
    static void destoryNPCBubbleLayer() { closeIfOpen(); }

    bool init() override;
    void BtnOne();
    void BtnTen();
    void initTableData();
    void showBubbleInfo();
    void bubbleCallBack();

private:
    void draw(int machine, const char* report);

    List<int> prizes_;
};
