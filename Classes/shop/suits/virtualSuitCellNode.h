#pragma once

#include <array>
#include <vector>

#include "Classes/ui/Ui.h"

// The pieces of a virtualSuitCell: up to ten slots on the layout "npcGiftOnMe".
class virtualSuitCellNode : public Node {
public:
    static constexpr int kSlots = 10;

    explicit virtualSuitCellNode(std::vector<int> clothIds = {}) : clothIds(std::move(clothIds)) {}
    explicit virtualSuitCellNode(int suitId);
    bool init() override;

    virtual void setSuitId(int suitId);
    virtual void setClothIdVec(std::vector<int> ids);
    virtual void refreshNodeShow();

protected:
    // From `count` on its parts are hidden at first: they are for a subclass to fill and show.
    struct Slot {
        Ui root, icon, button, name;
        Ui count, currencyIcon, tagPicture, tagLabel, readyMark;
    };

    virtual void createNodeInfoByIdx(int index);
    virtual void setItemShowByIdxAndItemId(int index);  // shows clothIds[index]
    virtual void BtnTouch(Node* /*sender*/) {}          // a slot was tapped: the sender's tag is its item

    std::vector<int> clothIds;
    std::array<Slot, kSlots> slots;
};
