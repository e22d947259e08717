#pragma once

#include "Classes/shop/collections/CAchieveProxy.h"
#include "Classes/shop/collections/CHandBookProxy.h"
#include "Classes/ui/List.h"
#include "Classes/ui/TapGuard.h"
#include "Classes/ui/panels/CPanelBase.h"
#include "Classes/ui/panels/CPanelManager.h"

// 0 of nothing, and at most 100.
inline int percentOf(int part, int whole) {
    return whole < 1 ? 0 : std::min(100, static_cast<int>(static_cast<float>(part) / whole * 100));
}

template <class Panel>
Panel* livingPanel() {
    return dynamic_cast<Panel*>(CPanelManager::getInstancePtr()->get(Panel::kName));
}
template <class Panel>
Panel* builtPanel() {
    return dynamic_cast<Panel*>(CPanelManager::getInstancePtr()->getOrCreateFromFile(Panel::kName, Panel::kLayout));
}

// A panel that fills the screen and keeps the hub's figure quiet.
class CoveringPanel : public CPanelBase {
public:
    CoveringPanel(const char* name, int priority);
    void onEnter() override;
    void onExit() override;
};

// The frame around the handbook and the achievements.
class CPanelHandBookBack : public CoveringPanel {
public:
    static constexpr const char *kName = "PanelHandBookBack", *kLayout = "handBook.ccbi";
    CPanelHandBookBack() : CoveringPanel(kName, -801) {}
    void buildControls() override;
    void adjustScreen() override;
    void selAchievePage();
    void selBookPage();
    void reflashRedPoint(int which);  // 0: of the achievements
    void reflashProgress();
    void refreshAchieveListRed();
    void refreshHandBookListRed();

private:
    void showPage(bool achievements);
    void onAchieveSelect(int position);
    void onBookSelect(int position);
    void btnClose();
};

// The achievements of the selected kind.
class CPanelAchieve : public CoveringPanel {
public:
    static constexpr const char *kName = "PanelAchieve", *kLayout = "commondBack.ccbi";
    CPanelAchieve() : CoveringPanel(kName, -612) {}
    void buildControls() override;
    void setTitle(const std::string& title);
    void reflashAll();

private:
    void reflashCell(Ui row, const CAchieveProxy::AchieveInfo& info);

    List<CAchieveProxy::AchieveInfo> rows_;
    TapGuard claimGuard_;
};

// The collections of the selected kind, one suit at a time.
class CPanelHandBook : public CPanelBase {
public:
    static constexpr const char *kName = "PanelHandBook", *kLayout = "handBookNew.ccbi";
    CPanelHandBook();
    void buildControls() override;
    void close() override;
    void setTitle(const std::string& picture);
    void setSuitPostionforTableView(int position);  // from 1
    void resetView();
    void ccTouchEnded(Touch* touch) override;

private:
    using Collection = CHandBookProxy::Collection;
    const Collection* shown() const;
    void setSuitIdx(int position);
    void setSuitInfo(const Collection& suit);
    void setRewardInfo(const Collection& suit);

    int position_ = 0;
    List<Collection> strip_;
    TapGuard claimGuard_;
};
