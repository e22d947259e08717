#pragma once

#include <string>

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The VIP view: the player's level and the way to the next, and a page that leafs through the levels' privileges and
// gifts. VIPManager keeps it up to date.
class VIPLayer : public Popup<VIPLayer> {
public:
    static constexpr Place kPlace{.tag = 410, .coversFigure = true, .stacks = true, .priority = -512};

    explicit VIPLayer(int page) : showType(page) {}  // VIPLAYER_TYPE
    bool init() override;

    void setLayerShowByType(int page);
    void vipLevelUpCallBack();
    void getRewardCallBack();
    void reloadDetailTable() { detailTable.refresh(); }
    static void destoryTableView(const Ui& table) { table.remove(); }
    void exitLayer() { close(); }

    void onEnter() override;
    void onExit() override;
    void ccTouchEnded(Touch* touch) override;

private:
    void refreshMyVIPInfo();
    void showPage(int page);
    void showVIPMainLayer();
    void showVIPDetailLayer();
    void turnPage(int step);
    void setVIPDetailInfo();
    void showGifts();
    void showTakeAllButton();
    void getReward();
    void openSuitBook();

    int showType;
    int showLevel = 0;
    int suitId = 0;  // among the gifts of that level
    Ui root_, progressBar;
    List<std::string> detailTable;
};
