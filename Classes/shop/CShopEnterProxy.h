#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

class CShopEnterProxy : public CProxyBase, public CSingleton<CShopEnterProxy> {
public:
    void openPanel();
};
