#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/CProxyBase.h"

class CAchieveProxy : public CProxyBase, public CSingleton<CAchieveProxy> {
public:
    void setProgressInfo(int kind);
    void autoOpen();
    bool hasRewradAchieve() const;
};
