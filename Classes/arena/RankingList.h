#pragma once

#include <string>
#include <vector>

#include "engine/scene/Layer.h"

class RankingList : public Layer {
public:
    static constexpr int kTag = 121;

    static RankingList* create(int type);
    void netCallBack(const std::vector<int>& ranks, const std::vector<int>& sexes,
                     const std::vector<std::string>& nicks, const std::vector<int>& scores,
                     const std::vector<std::vector<int>>& outfits, const std::vector<int>& totalDiamonds, int ownScore,
                     int ownRank, int ownTotalRank);
};
