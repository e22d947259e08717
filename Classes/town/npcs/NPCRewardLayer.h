#pragma once

#include <vector>

#include "Classes/town/npcs/NPCManager.h"
#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// The current character's reward for each love level. The tables list none, so it opens with an empty list.
class NPCRewardLayer : public Popup<NPCRewardLayer> {
public:
    static constexpr Place kPlace{.tag = 466, .z = 200};
    using Reward = std::vector<NPCItem>;

    static NPCRewardLayer* createNPCRewardLayer() { return open(); }
    static NPCRewardLayer* getNPCRewardLayer() { return find(); }
    static void destoryNPCRewardLayer() { closeIfOpen(); }

    bool init() override;
    void showRewards(std::vector<Reward> rewards) { levels_.show(std::move(rewards)); }  // from level 1 on
    void setTitle();
    void BtnBack() { close(); }
    void BtnGetReward(int level);
    void getRewardCallBack() { levels_.refresh(); }

private:
    void fillRow(Ui row, const Reward& items, int index);

    int npcId_ = 0;
    Ui root_;
    List<Reward> levels_;
};
