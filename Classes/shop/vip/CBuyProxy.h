#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"
#include "Classes/ui/panels/CProxyBase.h"

// Sells further uses of something that is limited.
class CBuyProxy : public CProxyBase, public CSingleton<CBuyProxy> {
    PROPERTY(int, gateId)
    PROPERTY(int, missionId)
    PROPERTY(int, missionType)

public:
    void openPanel(int type);  // VIP_RESTRICTION_TYPE
};
