#pragma once

#include "Classes/ui/List.h"
#include "Classes/ui/Popup.h"

// All characters in the order of the missions that unlock them. Opened by NPCManager::create_NPC_List_Layer().
class NPCListLayer : public Popup<NPCListLayer> {
public:
    static constexpr Place kPlace{.tag = 460, .z = 300, .coversFigure = true, .priority = -522};

    bool init() override;
    void onEnter() override;
    void onExit() override;
    void reLoadData();
    void BtnBack() { close(); }

private:
    void initTable(const Ui& box);
    void setNpcData(Ui row, const int& npcId);

    List<int> npcs_;
};
