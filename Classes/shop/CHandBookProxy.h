#pragma once

#include "Classes/core/CSingleton.h"
#include "engine/base/Object.h"

// The book of collections.
class CHandBookProxy : public Object, public CSingleton<CHandBookProxy> {
public:
    void sendGetHandBookInfo();
    void updataState();
    void autoOpen();
    bool hasRewardHandBook() const;
};
