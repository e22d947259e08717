#include "Classes/ui/widgets/commonTopLayerManager.h"

#include <algorithm>

#include "Classes/ui/widgets/commonTopLayer.h"

void commonTopLayerManager::addcommonTopLayerObj(commonTopLayer* bar) {
    std::erase_if(bars_, [](const auto& known) { return !known; });
    if (bar && std::ranges::find(bars_, bar, &Weak<commonTopLayer>::get) == bars_.end()) bars_.emplace_back(bar);
}

void commonTopLayerManager::removeTopLayerObj(commonTopLayer* bar) {
    std::erase_if(bars_, [bar](const auto& known) { return !known || known == bar; });
}

void commonTopLayerManager::refresh(void (commonTopLayer::*show)()) {
    for (const auto& bar : bars_)
        if (bar) (bar.get()->*show)();
}

void commonTopLayerManager::refreshMoneyShow() { refresh(&commonTopLayer::refreshGold); }
void commonTopLayerManager::refreshDiamondShow() { refresh(&commonTopLayer::refreshDiamond); }
void commonTopLayerManager::refreshPowerShow() { refresh(&commonTopLayer::refreshPower); }
void commonTopLayerManager::refreshLevelShow() { refresh(&commonTopLayer::refreshLevel); }
void commonTopLayerManager::refreshVIPShow() { refresh(&commonTopLayer::refreshVIP); }
void commonTopLayerManager::refreshNickShow() { refresh(&commonTopLayer::refreshNick); }
