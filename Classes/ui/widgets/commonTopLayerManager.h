#pragma once

#include <vector>

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

class commonTopLayer;

// All live currency bars, to show a value in each of them at once. But for the VIP badge they follow by themselves.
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
