#pragma once

#include "Classes/core/CSingleton.h"
#include "Classes/ui/panels/CProxyBase.h"

// The book of collections.
class CHandBookProxy : public CProxyBase, public CSingleton<CHandBookProxy> {
public:
    void sendGetHandBookInfo();
    void updataState();
    void autoOpen();
    bool hasRewardHandBook() const;
};
