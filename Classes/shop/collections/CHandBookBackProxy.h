#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class Node;

class CHandBookBackProxy : public CProxyBase, public CSingleton<CHandBookBackProxy> {
public:
    void openPanel(Node* parent);
};
