#pragma once

#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CollectionPanels.h"
#include "Classes/ui/List.h"

// One achievement of the list: what it asks, how far it is, and its reward.
class CPanelAchieveNode : public CPanelBase {
public:
    static constexpr const char *kName = "PanelAchieveNode", *kLayout = "achieveQuestNode.ccbi";
    static Size getBackSize() { return backSize_; }  // of the row that was built last

    CPanelAchieveNode() : CPanelBase(kName) {}
    void buildControls() override;

    void setRewardPicture(const std::string& path);
    void setRewardTxt(const std::string& text);
    void setTargetTxt(const std::string& text);
    void setDecTxt(const std::string& text);
    void setCount(const std::string& text);
    void setProgress(float part);  // 0 to 1
    void setBtnTag(int id) { button_.tag(id); }
    void setBtnState(int state);

private:
    void btnRewardClick(Node* sender);

    inline static Size backSize_;
    Ui button_;  // its tag is the achievement's id
};

// The achievements of the selected kind.
class CPanelAchieve : public CoveringPanel {
public:
    static constexpr const char *kName = "PanelAchieve", *kLayout = "commondBack.ccbi";
    static CPanelAchieveNode* createCellNode() { return newCell<CPanelAchieveNode>(); }
    static void reflashCell(CPanelAchieveNode* row, const CAchieveProxy::AchieveInfo* info);

    CPanelAchieve() : CoveringPanel(kName, -612) {}
    void buildControls() override;
    void adjustScreen() override;

    void setTitle(const std::string& title);
    void reflashAll();
    CPanelAchieveNode* getAchieveNodeById(int id) const;  // null while it is out of sight

private:
    void btnClose();

    List<int> rows_;  // the achievements' ids
};

// Tells that an achievement is reached. Any tap closes it.
class CPanelAchievePop : public CPanelBase {
public:
    static constexpr const char *kName = "PanelAchievePop", *kLayout = "achievePop.ccbi";

    CPanelAchievePop() : CPanelBase(kName) { setPopPanel(true, -1124); }
    void ccTouchEnded(Touch* touch) override;

    void setPicTexture(const std::string& path);
    void setDec(const std::string& text);
    void setTagName(const std::string& text);

private:
    Ui glow_;
};
