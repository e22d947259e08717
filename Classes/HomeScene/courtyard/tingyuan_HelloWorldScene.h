#pragma once

#include <vector>

#include "Classes/room/virtualHelloWorld.h"

// The courtyard.
class tingyuan_HelloWorldScene : public virtualHelloWorld {
public:
    static tingyuan_HelloWorldScene* create();
    static void showReward(int pot, const std::vector<int>& itemIds, const std::vector<int>& counts, bool flag);
};
