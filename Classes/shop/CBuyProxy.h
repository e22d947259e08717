#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/core/Property.h"
#include "engine/base/Object.h"

// Sells further uses of something that is limited.
class CBuyProxy : public Object, public CSingleton<CBuyProxy> {
    PROPERTY(int, gateId)
    PROPERTY(int, missionId)
    PROPERTY(int, missionType)

public:
    void openPanel(int type);  // VIP_RESTRICTION_TYPE
};
