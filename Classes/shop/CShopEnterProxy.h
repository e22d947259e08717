#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

class CShopEnterProxy : public Object, public CSingleton<CShopEnterProxy> {
public:
    void openPanel();
};
