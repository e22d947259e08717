#pragma once

#include <vector>

#include "Classes/ui/panels/CPanelBase.h"

class CPanelClothItemNode;

// The first ten clothes of a suit; those that the player lacks are marked.
class CPanelClothTipInfo : public CPanelBase {
public:
    static constexpr const char* kName = "PanelClothTipInfo";

    static CPanelClothTipInfo* getOrCreate();           // the one there is; null without its layout
    static CPanelClothItemNode* createClothItemNode();  // of no panel's name, so there can be many

    CPanelClothTipInfo();

    Node* getRootLayer() const;
    Node* getBack() const;
    void setNeedItems(const std::vector<int>& itemIds);
    void setBtnsEnabeld(bool enabled);

private:
    std::vector<int> needed_;
};
