#pragma once

#include <vector>

#include "Classes/avatar/figure/heroShowLayer.h"
#include "Classes/ui/Ui.h"

class Scene;

// The result of a graded mission, shown beside the figure in its outfit: the score counts up while a vine blossoms, a
// stamp tells success or failure, a tap brings the rewards, and another one leads back into the story.
class showTimeScene : public heroShowLayer {
public:
    static constexpr int kSceneTag = 6, kTag = 998;

    // In place of the running scene.
    static showTimeScene* createShowTimeScene(int score, int evaluation, const std::vector<int>& rewardIds,
                                              const std::vector<int>& rewardCounts, int expGained, int goldGained);
    static Scene* scene(int score, int evaluation, const std::vector<int>& rewardIds,
                        const std::vector<int>& rewardCounts, int expGained, int goldGained);
    static showTimeScene* create(int sex, const std::vector<int>& clothes, int priority) {
        return make<showTimeScene>(sex, clothes, priority);
    }
    using heroShowLayer::heroShowLayer;

    void playAgain(Object* sender = nullptr);
    void playNext(Object* sender = nullptr);

    using heroShowLayer::init;
    bool init() override;
    void onEnter() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    enum Step { kBoard, kStamp, kAside, kButtons, kBack };

    bool passed() const;
    void nextStep();
    void showBoard();
    void countUp();
    void growVine();
    void addBlossom(const std::string& frameEvent);
    void fadeBoard();
    void ScoreBgCallBack();
    void showStamp();
    void moveStampAside();
    void showBtn();
    void showRewards();
    void showLevelUp();
    void showUnlockTip();
    void goBack();

    int score_ = 0, evaluation_ = 0, expGained_ = 0, goldGained_ = 0;
    std::vector<int> rewardIds_, rewardCounts_;
    int goldenScore_ = 1, counted_ = 0;
    int next_ = kBoard;
    bool stamping_ = false, boardFading_ = false, mayGoBack_ = true;
    Ui board_, vine_, stamp_, rounds_;
};

// The number on the score board one tick later: quickly at first, the last ten one by one.
int countTowards(int score, int shown);
