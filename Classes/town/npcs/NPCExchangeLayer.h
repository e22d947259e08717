#pragma once

#include <vector>

#include "Classes/shop/suits/VirtualSuitDisplayLayer.h"
#include "Classes/shop/suits/virtualSuitCell.h"
#include "Classes/shop/suits/virtualSuitCellNode.h"

// What the characters give for other things: a column for each.
class NPCExchangeLayer : public Popup<NPCExchangeLayer, VirtualSuitDisplayLayer> {
public:
    static constexpr int kTag = 467;
    static constexpr Place kPlace{.tag = kTag, .z = 300, .priority = -900};

    static NPCExchangeLayer* createNPCExchangeLayer(int npcId);  // also in the open one, its column folds or unfolds
    static NPCExchangeLayer* getNPCExchangeLayer() { return find(); }
    static void destoryNPCExchangeLayer() { closeIfOpen(); }

    bool init() override;
    void selectNPCById(int npcId) { selectNPCByIdx(getNPCIdxById(npcId)); }
    void selectNPCByIdx(int index) { selectSuitByIndex(index); }
    int getNPCIdxById(int npcId) const;
    void refreshItemNum();

private:
    virtualSuitCell* createCell(int npcId) override;

    std::vector<int> npcIds_;
};

class NPCExchangeCell : public virtualSuitCell {
public:
    static NPCExchangeCell* create(int npcId) { return make<NPCExchangeCell>(npcId); }
    explicit NPCExchangeCell(int npcId);
    bool init() override;

    void setNPCId(int npcId);
    void refreshLayerShow() override;
    void refreshExchangeNodeShow();
    void setExchangeNodeScale(Size size) { setSuitCellNodeScale(size); }
    float getExchangeNodeScale() const { return getSuitCellNodeScale(); }

private:
    void refreshSuitCellNodeShow() override { refreshExchangeNodeShow(); }

    int npcId_;
};

// One character's offers.
class NPCExchangeNode : public virtualSuitCellNode {
public:
    static NPCExchangeNode* create() { return make<NPCExchangeNode>(); }
    bool init() override;

    void setNPCId(int npcId);
    void BtnExchange(int itemId);
    void BtnEnsureExchange();

private:
    void setItemShowByIdxAndItemId(int index) override;
    void BtnTouch(Node* sender) override { BtnExchange(sender->getTag()); }

    int npcId_ = 0, selected_ = 0;
};
