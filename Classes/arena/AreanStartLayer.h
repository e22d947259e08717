#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The arena's first screen: the season, the player's rank and attempts, and the ladder of levels.
class AreanStartLayer : public Popup<AreanStartLayer> {
public:
    static constexpr Place kPlace{.tag = 1400, .z = 300, .dim = 0};

    static AreanStartLayer* createAreanStartLayer() { return open(); }
    static AreanStartLayer* getAreanStartLayer() { return find(); }
    static void destoryAreanStartLayer() { closeIfOpen(); }

    bool init() override;
    void onEnter() override;
    void onExit() override;

    void initRankInfo();

    // For the novice guide.
    Node* getChallengeButton() const;
    Node* getAreanShopButton() const;
    bool checkUnLock() const;
    bool startNovice() const { return checkUnLock(); }

private:
    void adjustUI();
    void refresh();
    void initAreanLastTime();
    void initAreanChallengeTime();
    void initTableView();

    Ui root_;
};

// The ladder. Levels that were gained since the start screen was last closed flip open, one after the other.
class AreanStartBG : public Layer {
public:
    static constexpr int kLevels = 6;

    static AreanStartBG* create() { return make<AreanStartBG>(); }
    bool init() override;
    void onEnter() override;

private:
    void initLayer();
    void fillPanel(int level);
    void BtnTouch(int level);
    void addSelectingAni(const Ui& panel);
    void showOpenAnimation();
    void playFanZhuanAnimationWithLevel(int level);
    void setLevelThrough(int level);
    void showStarAni(const Ui& group, int count);
    float getOpenAniScale() const;

    Ui root_;  // its children 1 to 6 are the levels' panels
    int shownLevel_ = 0;
};
