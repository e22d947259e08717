#pragma once

#include <string>

#include "Classes/core/CSingleton.h"

class CPanelBase;

// The panels by name.
class CPanelManager : public Object, public CSingleton<CPanelManager> {
public:
    CPanelBase* get(const std::string& name) const;  // the living one, or null
    CPanelBase* getOrCreateFromFile(const std::string& name, const std::string& layout);
    void closeAll();
};
