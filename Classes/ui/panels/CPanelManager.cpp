#include "Classes/ui/panels/CPanelManager.h"

#include <vector>

#include "Classes/core/Hooks.h"
#include "Classes/core/util/Lookup.h"
#include "Classes/ui/nodes/CPopUIManager.h"
#include "Classes/ui/nodes/CTextureCheck.h"
#include "Classes/ui/panels/CPanelLuaBase.h"
#include "engine/base/Format.h"

static const Hook closeAll(&Hooks::closePanels, [] {
    CPanelManager::getInstancePtr()->closeAll();
    CPopUIManager::getInstancePtr()->endListen();
});

using Makers = std::map<std::string, CPanelBase* (*)()>;
static Makers& makers() {
    static Makers all;
    return all;
}

bool registerPanel(const std::string& name, CPanelBase* (*make)()) {
    if (!makers().emplace(name, make).second) registeredTwice("the panel " + name);
    return true;
}

CPanelBase* CPanelManager::newPanelByName(const std::string& name) {
    if (name.empty()) return nullptr;
    auto native = makers().find(name);
    CPanelBase* panel = native == makers().end() ? new CPanelLuaBase(name) : native->second();
    panel->autorelease();
    return panel;
}

CPanelBase* CPanelManager::get(const std::string& name) const { return findObject(panels_, name); }

CPanelBase* CPanelManager::create(const std::string& name) {
    CPanelBase* panel = newPanelByName(name);
    if (!panel) return nullptr;
    panels_[name] = panel;
    if (panel->isNeedListenTexAdd()) CTextureCheck::getInstancePtr()->startListener();
    if (!panel->init()) logLine("the panel %s is incomplete", name);
    panel->setTouchEnabled(true);
    return panel;
}

CPanelBase* CPanelManager::getOrCreate(const std::string& name) {
    CPanelBase* panel = get(name);
    return panel ? panel : create(name);
}

CPanelBase* CPanelManager::getOrCreateFromFile(const std::string& name, const std::string& layout) {
    CPanelBase* panel = get(name);
    if (panel) return panel;
    panel = create(name);
    if (!panel) return nullptr;
    if (!panel->loadFromCCB(layout)) {
        logLine("the panel %s has no layout %s", name, layout);
        destory(name);
        return nullptr;
    }
    panel->buildControls();
    panel->adjustOffset();
    panel->adjustScreen();
    return panel;
}

bool CPanelManager::isVisible(const std::string& name) const {
    CPanelBase* panel = get(name);
    return panel && panel->isVisible();
}

bool CPanelManager::hasVisiblePanel() const {
    for (const auto& [name, panel] : panels_)
        if (panel && panel->isVisible()) return true;
    return false;
}

void CPanelManager::destory(const std::string& name) {
    Ref<CPanelBase> panel = get(name);
    if (!panel) return;
    bool wasShown = panel->getParent();
    panel->removeFromParent();
    if (get(name) == panel) panels_.erase(name);
    if (wasShown && panel->isNeedListenTexAdd()) CTextureCheck::getInstancePtr()->removeTextures();
}

void CPanelManager::closeAll() {
    std::vector<Weak<CPanelBase>> open;
    for (const auto& [name, panel] : panels_)
        if (panel && name != "PanelClothTipInfo") open.push_back(panel);
    for (const auto& panel : open)
        if (panel && get(panel->getName()) == panel) panel->close();
}
