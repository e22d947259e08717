#pragma once

#include "Classes/room/people/virtualPlayer.h"

// The avatar of homes and of the town. Characters among them move by themselves, and in the town it digs for treasure:
// request, reply, digging under a bubble with a reel, a chest if there is one, rewards that fly to the bag.
class player : public virtualPlayer {
public:
    static constexpr int kDigBubbleTag = 1002;
    static constexpr int kChestTag = 397;         // in the room
    static constexpr int kFlyingRewardTag = 506;  // in the scene
    static constexpr int kDigAction = 1, kChestPoint = 1;

    static player* create(const std::string& fileName);
    void onEnter() override;

    // ---- Digging
    // The lists are empty when somebody else digs.
    void sendDigCMDToServerSuccess(int userId, int actionType, int rewardPoolId, int pointType,
                                   const std::vector<int>& itemIds, const std::vector<int>& counts) override;
    void showActionAnimation(int userId, int actionType, int rewardPoolId, int pointType);
    void playAnimationDig(int pointType);
    static float getDigTime(int pointType) { return pointType == kChestPoint ? 5 : 2; }
    void showRollItemPao(int rewardPoolId, int pointType);
    void changeRollItemPic(Node* icon);
    void digAnimationFinish2();  // a chest jumps out first
    void digAnimationFinish();

    // ---- What was found lies around until it is tapped, or for four seconds.
    void digSuccess(const std::vector<int>& itemIds, const std::vector<int>& counts);
    void BtnRewardItem(Node* sender);
    void removeRewardItem(Node* menu);
    void RewardRemoveAction(Node* item);
    void RewardRemoveActionFinish() {}

private:
    void addReel(Node* bubble, int pointType);

    Weak<Node> driver_;
    std::vector<int> m_rollItemIds;
    std::vector<int> m_rewardItemIds, m_rewardCounts;
};
