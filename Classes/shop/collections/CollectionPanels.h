#pragma once

#include <algorithm>

#include "Classes/ui/panels/CPanelBase.h"
#include "Classes/ui/panels/CPanelManager.h"

// What the panels of achievements and collections share.

// The types of a claim, command 1027.
constexpr int kAchievementReward = 1, kCollectionReward = 2;

// 0 of nothing, and at most 100.
inline int percentOf(int part, int whole) {
    return whole < 1 ? 0 : static_cast<int>(std::min(100.f, static_cast<float>(part) / whole * 100));
}

template <class Panel>
Panel* livingPanel() {
    return dynamic_cast<Panel*>(CPanelManager::getInstancePtr()->get(Panel::kName));
}

template <class Panel>
Panel* builtPanel() {
    return dynamic_cast<Panel*>(CPanelManager::getInstancePtr()->getOrCreateFromFile(Panel::kName, Panel::kLayout));
}

// One of many: the manager doesn't know it.
template <class Panel>
Panel* newCell() {
    auto* cell = make<Panel>();
    cell->loadFromCCB(Panel::kLayout);
    cell->buildControls();
    cell->setTouchEnabled(true);
    return cell;
}

// At this z order, or as much higher as it takes to lie over the parent's popups, which would keep its touches.
void addOverPopups(Node* parent, CPanelBase* panel, int z);

void showRewardIcon(const Ui& icon, const std::string& picture);

// A panel that fills the screen and keeps the hub's figure quiet.
class CoveringPanel : public CPanelBase {
public:
    CoveringPanel(const char* name, int priority);
    void onEnter() override;
    void onExit() override;
};
