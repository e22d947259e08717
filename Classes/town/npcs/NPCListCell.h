#pragma once

#include "Classes/ui/Ui.h"

// A character in a list.
class NPCListCell : public Node {
public:
    static NPCListCell* create(int npcId) { return make<NPCListCell>(npcId); }
    explicit NPCListCell(int npcId) : npcId_(npcId) {}
    bool init() override;
    void setNPCId(int npcId);
    void BtnEnterNPCHome();

private:
    int npcId_;
    Ui root_, portrait_, level_;
};
