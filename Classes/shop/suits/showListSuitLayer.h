#pragma once

#include <vector>

#include "Classes/shop/suits/VirtualSuitDisplayLayer.h"
#include "Classes/shop/suits/virtualSuitCell.h"
#include "Classes/shop/suits/virtualSuitCellNode.h"

// The suits of a show list side by side, with the pieces that the player owns marked.
class showListSuitLayer : public Popup<showListSuitLayer, VirtualSuitDisplayLayer> {
public:
    static constexpr Place kPlace{.tag = 491, .z = 200, .priority = -512};

    static void createshowListSuitLayer(int listId);  // the open one takes that list
    static showListSuitLayer* getshowListSuitLayer() { return find(); }
    static void destoryshowListSuitLayer() { closeIfOpen(); }

    explicit showListSuitLayer(int listId);
    explicit showListSuitLayer(std::vector<int> suitIds) : suitIds(std::move(suitIds)) {}
    bool init() override;
    void setSuitIdVec(std::vector<int> ids);

private:
    virtualSuitCell* createCell(int suitId) override;
    void showOwned();

    std::vector<int> suitIds;
    int listId = 0;
};

class showListSuitCell : public virtualSuitCell {
public:
    static showListSuitCell* create(int suitId) { return make<showListSuitCell>(suitId); }
    static showListSuitCell* create(std::vector<int> clothIds) { return make<showListSuitCell>(std::move(clothIds)); }
    explicit showListSuitCell(int suitId);
    explicit showListSuitCell(std::vector<int> clothIds) : virtualSuitCell(std::move(clothIds)) {}
    bool init() override;

    void setDisPlaySuitId(int id);
    void setDisPlayClothIdVec(std::vector<int> ids);

private:
    int suitId = 0;
};

class showListSuitCellNode : public virtualSuitCellNode {
public:
    static showListSuitCellNode* create(int suitId) { return make<showListSuitCellNode>(suitId); }
    static showListSuitCellNode* create(std::vector<int> clothIds) {
        return make<showListSuitCellNode>(std::move(clothIds));
    }
    using virtualSuitCellNode::virtualSuitCellNode;

private:
    void setItemShowByIdxAndItemId(int index) override;
};
