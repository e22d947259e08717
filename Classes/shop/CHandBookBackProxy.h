#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/CProxyBase.h"

class Node;

class CHandBookBackProxy : public CProxyBase, public CSingleton<CHandBookBackProxy> {
public:
    void openPanel(Node* parent);
};
