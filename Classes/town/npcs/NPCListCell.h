#pragma once

#include "engine/scene/Node.h"

// A character in a list.
class NPCListCell : public Node {
public:
    static NPCListCell* create(int npcId);
};
