#pragma once

#include <vector>

#include "Classes/room/virtualHelloWorld.h"

// The room in which opponents wait.
class AreanHelloWorld : public virtualHelloWorld {
public:
    static AreanHelloWorld* create();
    static AreanHelloWorld* getAreanHelloWorld();  // the open one, or null
    void ChallengeCallBack();
    void addItems(const std::vector<int>& itemIds, const std::vector<int>& counts);
};
