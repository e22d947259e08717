#pragma once

#include <string>
#include <vector>

#include "Classes/arena/searchEmenyDat.h"
#include "engine/scene/Layer.h"

class Scene;

// Plays a duel back.
class showArenaPKScene : public Layer {
public:
    static constexpr int kSceneTag = 9, kTag = 124;

    static Scene* scene(int score, int gold, int crystals, const std::vector<int>& giftIds,
                        const std::string& enemyNick, int enemySex, const std::vector<int>& enemyClothes,
                        const std::vector<roundOne>& ownRounds, const std::vector<roundOne>& enemyRounds);
    void showCommentCallBack(int rank, int total);
};
