#pragma once

#include <map>
#include <string>

#include "Classes/core/CSingleton.h"

class CPanelBase;

// The open panels by name. A panel lives while it is on screen.
//
//   auto* panels = CPanelManager::getInstancePtr();
//   if (auto* panel = panels->getOrCreateFromFile("PanelBuy", "buy.ccbi")) {
//       panel->setPopPanel(true, -612);
//       panel->addToParent(director().getRunningScene());
//   }
class CPanelManager : public Object, public CSingleton<CPanelManager> {
public:
    // Of the class that is registered under the name, else one whose script is called so. Not initialised yet.
    static CPanelBase* newPanelByName(const std::string& name);

    CPanelBase* get(const std::string& name) const;  // the living one, or null
    CPanelBase* create(const std::string& name);     // empty, without its layout
    CPanelBase* getOrCreate(const std::string& name);
    // The living one as it is, else a new one built from this layout. Null, with a line in the log, when there is no
    // such layout.
    CPanelBase* getOrCreateFromFile(const std::string& name, const std::string& layout);

    bool isVisible(const std::string& name) const;
    bool hasVisiblePanel() const;
    // Takes it off the screen without asking; see CPanelBase::close().
    void destory(const std::string& name);
    void closeAll();  // but for the cloth tips

private:
    std::map<std::string, Weak<CPanelBase>> panels_;
};

// Makes a panel's class known, beside the class:
//   static const bool known = registerPanel<CPanelChat>("PanelChat");
bool registerPanel(const std::string& name, CPanelBase* (*make)());
template <class T>
bool registerPanel(const std::string& name) {
    return registerPanel(name, []() -> CPanelBase* { return new T; });
}
