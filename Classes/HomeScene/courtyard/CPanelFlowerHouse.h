#pragma once

#include "Classes/HomeScene/courtyard/CFlowerHouseProxy.h"
#include "Classes/ui/panels/CPanelBase.h"

class Armature;
enum class MovementEvent;

// The flower house's panel: one flower at a time. CFlowerHouseProxy opens and fills it.
class CPanelFlowerHouse : public CPanelBase {
public:
    static constexpr const char* kName = "PanelFlowerHouse";

    CPanelFlowerHouse();
    void buildControls() override;
    void adjustScreen() override;
    void onExit() override;
    void ccTouchEnded(Touch* touch) override;

    void reflashBaseInfo(const CFlowerHouseProxy::FlowerInfo* info, bool recreate);
    void setIsLock(bool locked);
    void setGrowthTime(int growth, int total);  // seconds
    void setPopularityPoint(int food);
    void setRewardState(int ball, CFlowerHouseProxy::BallState state);

    void btnPreClick() { turn(-1); }
    void btnNextClick() { turn(1); }
    void btnRaiseClick();
    void btnCreateClick();
    void btnReward(int ball);

private:
    void turn(int delta);
    void reCreateFlowerEff(const CFlowerHouseProxy::FlowerInfo& info);
    void playFlowerAnimation(const char* movement);
    void playQiuAnimation(int ball, const char* movement);
    void rewardCallback(Armature* ball, MovementEvent event);

    int growthShown = 0, growthTotal = 0;
    Ui flowerArmature;
    std::array<Ui, CFlowerHouseProxy::kBalls> ballArmatures;
};
