#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

class CAchieveProxy : public Object, public CSingleton<CAchieveProxy> {
public:
    void setProgressInfo(int kind);
    void autoOpen();
    bool hasRewradAchieve() const;
};
