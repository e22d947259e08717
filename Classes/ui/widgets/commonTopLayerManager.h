#pragma once

#include <vector>

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

class commonTopLayer;

// All live currency bars. They follow kPlayerChanged by themselves; this shows a value in each of them at once.
class commonTopLayerManager : public CSingleton<commonTopLayerManager> {
public:
    void addcommonTopLayerObj(commonTopLayer* bar);
    void removeTopLayerObj(commonTopLayer* bar);

    void refreshMoneyShow();
    void refreshDiamondShow();
    void refreshPowerShow();
    void refreshLevelShow();
    void refreshVIPShow();
    void refreshNickShow();

private:
    void refresh(void (commonTopLayer::*show)());

    std::vector<Weak<commonTopLayer>> bars_;
};
