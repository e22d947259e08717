#include "Classes/app/update/CProgressProxy.h"

#include "Classes/app/update/CPanelProgress.h"
#include "Classes/ui/panels/CPanelManager.h"

constexpr const char* kPanel = "PanelProgress";

CPanelProgress* CProgressProxy::getOrCreate(Node* parent, const std::string& tip) {
    auto* panels = CPanelManager::getInstancePtr();
    if (auto* open = panels->get(kPanel)) return dynamic_cast<CPanelProgress*>(open);
    auto* panel = dynamic_cast<CPanelProgress*>(panels->getOrCreateFromFile(kPanel, "progress.ccbi"));
    if (!panel) return nullptr;
    panel->setPopPanel(true, -612);
    panel->showDlg(false);
    if (parent) parent->addChild(panel, 99'999);
    if (!tip.empty()) panel->setTip(tip);
    return panel;
}

void CProgressProxy::close() {
    if (auto* panel = CPanelManager::getInstancePtr()->get(kPanel)) panel->close();
}
