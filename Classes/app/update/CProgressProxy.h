#pragma once

#include <string>

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class CPanelProgress;
class Node;

// The panel that shows how far a download is.
class CProgressProxy : public CProxyBase, public CSingleton<CProgressProxy> {
public:
    // The open one stays as it is, with its first tip. Null without its layout.
    CPanelProgress* getOrCreate(Node* parent, const std::string& tip = {});
    void close();
};
