#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"
#include "Classes/ui/TapGuard.h"

// The current character's reward for each love level. The tables list none, so its list is empty.
class NPCRewardLayer : public Popup<NPCRewardLayer> {
public:
    static constexpr Place kPlace{.tag = 466, .z = 200};

    static NPCRewardLayer* createNPCRewardLayer() { return open(); }
    static NPCRewardLayer* getNPCRewardLayer() { return find(); }
    static void destoryNPCRewardLayer() { closeIfOpen(); }

    bool init() override;
    void setTitle();
    void BtnBack() { close(); }
    void BtnGetReward(int level);
    void getRewardCallBack() { levels_.refresh(); }

private:
    void fillRow(Ui row, const int& level);

    int npcId_ = 0;
    Ui root_;
    List<int> levels_;
    TapGuard claimGuard_;
};
