#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/arena/SkillTable.h"
#include "Classes/arena/searchEmenyDat.h"
#include "Classes/ui/Ui.h"
#include "engine/scene/Layer.h"

class Armature;
class Scene;

// Plays back a duel that the server has judged, step by step:
//   0 to 4  a round: the cards of its skills, their effects, the score       5  the winner
//   won:    6 the new rank, 7 the stars, 8 the rewards, 9 back to the room   (from 6 on a touch leads further)
//   lost:   6 the rewards, 7 back to the room
class showArenaPKScene : public Layer {
public:
    static constexpr int kSceneTag = 9, kTag = 124;

    static Scene* scene(int score, int gold, int crystals, const std::vector<int>& giftIds,
                        const std::string& enemyNick, int enemySex, const std::vector<int>& enemyClothes,
                        const std::vector<roundOne>& ownRounds, const std::vector<roundOne>& enemyRounds);
    static showArenaPKScene* create() { return make<showArenaPKScene>(); }

    void showCommentCallBack(int rank, int total);  // the player's rank after this duel
    int getStep() const { return step_; }

    bool init() override;
    void onEnter() override;
    void onExit() override;
    bool ccTouchBegan(Touch* touch) override;

private:
    enum Step { kWinner = 5, kAfterWinner, kStars, kRewards, kLeaving };
    enum Tag { kEmblemTag = 100, kStyleTag = 101, kBonusTag = 103, kRankTag = 123, kLevelTag = 124 };

    // One of the two who duel.
    struct Side {
        int index;  // 0 the player, on the left; 1 the opponent
        float x;    // of the figure
        std::vector<roundOne> rounds = {};
        int total = 0;  // so far
        Ui figure = {}, effects = {}, scoreLabel = {}, barGround = {}, bar = {};

        float mirror() const { return index == 0 ? 1 : -1; }
        void pose(const char* first) const;  // and then idles; null: idles at once
    };
    Side& own() { return sides_[0]; }
    Side& enemy() { return sides_[1]; }
    bool hasWon() const { return sides_[0].total >= sides_[1].total; }

    // ---- Stage and rounds
    void addEmblem();
    void addScoreBoard();
    void addSide(Side& side, int sex, const std::vector<int>& clothes);
    void firstMoveEnd();
    void gameSpeedChange();
    void nextStep();
    void startBattle();
    void scoreRound(Side& side, float fullBar);
    void scoreAnimation(Side& side);
    void showWinner();
    void showWinnerAtOnce();
    void movePlayerCenter(const Ui& enemyBanner, const Ui& ownBanner);

    // ---- Skills
    void showSkill();
    void showSkillsOf(Side& side);
    void showCard(const Side& side, int skillId);
    void shaderAnimationFinishCallBack();
    void scoreWhenAllShown();

    // ---- After the winner
    void showComment();
    void showRank(int rank, int total);
    void showComment2();
    void showGiftInfo();
    void runNextScene();

    Side sides_[2] = {{0, 140}, {1, 500}};
    std::string enemyNick_;
    int enemySex_ = 0;
    std::vector<int> enemyClothes_;
    int score_ = 0, gold_ = 0, crystals_ = 0;
    std::vector<int> giftIds_;
    std::vector<int> styleLabels_;
    std::vector<SkillRow> skillTable_;

    int step_ = 0, roundCount_ = 0;
    bool awaitsRank_ = false;
    std::optional<std::pair<int, int>> earlyRank_;
    Ui skipButton_, cards_, backdrop_;
};
