#pragma once

#include "Classes/mission/MissionTable.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

enum GATE_REWARD_TYPE { STAR_REWARD = 1, THROUGH_REWARD = 2 };

// The popup in which the player claims the rewards for a chapter's stars and for passed missions. It opens on the tab
// that has something to claim.
class SRewardLayer : public Popup<SRewardLayer> {
public:
    static constexpr Place kPlace{.tag = 111, .z = 100, .priority = -612};

    static void createSRewardLayer(GATE_REWARD_TYPE type);  // an open one changes its tab
    static SRewardLayer* getSRewardLayer() { return find(); }
    static void destorySRewardLayer() { closeIfOpen(); }
    static void cleanSRewardLayer() { closeIfOpen(); }
    static void reloadTableView();  // of the open one, if any

    explicit SRewardLayer(GATE_REWARD_TYPE type) : type_(type) {}
    bool init() override;
    void setLayerType(GATE_REWARD_TYPE type);

private:
    void btnS() { setLayerType(STAR_REWARD); }
    void btnThrough() { setLayerType(THROUGH_REWARD); }
    void missionInfoChanged();
    void refreshLayerWithType();
    void refreshRedPoint();
    void fillRow(Ui node, const STRMISSIONBASIC& reward);
    void BtnTouchAllGet(const STRMISSIONBASIC& reward);
    void tappedOutside(Touch* touch) override;

    GATE_REWARD_TYPE type_;
    Ui root_;
    List<STRMISSIONBASIC> list_;
};
