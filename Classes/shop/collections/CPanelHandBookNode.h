#pragma once

#include <vector>

#include "Classes/shop/collections/CollectionPanels.h"

// One collection on a page of its own: the suit worn, how much of it is owned, and its reward. The caller brings the
// layout, fills it, and gives the claim button the collection's id as its tag.
class CPanelHandBookNode : public CPanelBase {
public:
    static constexpr const char* kName = "PanelHandBookNode";
    static constexpr int kClaimButton = 2004;  // for getUsefulControl()
    static Size getBackSize() { return {}; }

    CPanelHandBookNode() : CPanelBase(kName) {}
    void buildControls() override;
    void adjustOffset() override;

    void setClothsName(const std::string& name);
    void setBookBackSprite(const std::string& path);
    void setRewardInfo(int itemId, int count);
    void setRewardPicture(int itemId);
    void setRewardState(int state);
    void createSpine(const std::string& name);  // shows the suit's picture
    // These two add to what earlier calls have shown.
    void setProgressInfo(int owned, int count);
    void showSuit(const std::vector<int>& items, int sex);

private:
    void onRewardClick(Node* sender);
};

// A cell for one cloth; its nodes are found with getUsefulControl().
class CHandBookClothesNode : public CPanelBase {
public:
    static constexpr const char *kName = "HandBookClothesNode", *kLayout = "hBookNodeClothes.ccbi";
    static CHandBookClothesNode* createCellNode() { return newCell<CHandBookClothesNode>(); }

    CHandBookClothesNode() : CPanelBase(kName) {}
    void buildControls() override;
};

class CPanelHandBookClothes : public CPanelBase {
public:
    static constexpr const char* kName = "PanelHandBookClothes";
    CPanelHandBookClothes() : CPanelBase(kName) {}
};
